-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier
DELETE FROM commun.livraison
WHERE idprojet = [*IDPROJET*] AND idprofil = [*IDPROFIL*] AND idrapport < [*IDRAPPORT*] AND prochain IS NULL
