-- IDPROJET entier, IDPROFIL entier, ETAPE texte
UPDATE "cr[*IDPROJET*]-[*IDPROFIL*]".crawl SET etape = [*ETAPE*];
UPDATE commun.tache SET recolte = true WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*] AND arret IS NOT NULL AND NOT recolte
