-- IDPROJET entier, IDPROFIL entier, TABLE brut {pageext}, IDS entiers, ETATS entiers
UPDATE "cr[*IDPROJET*]-[*IDPROFIL*]".[*TABLE*] A SET etat = L.etat
FROM unnest([*IDS*], [*ETATS*]) AS L (idp, etat) WHERE A.idp = L.idp
