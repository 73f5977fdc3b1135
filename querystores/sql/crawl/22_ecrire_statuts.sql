-- IDPROJET entier, IDPROFIL entier, IDS entiers, ETATS entiers, DATES textes {2020-01-01}, NOINDEX entiers, NONCANONIQUES entiers, FICHIERS entiers
UPDATE "cr[*IDPROJET*]-[*IDPROFIL*]".page P
SET etat = L.etat, datelue = L.date::timestamp, noindex = L.noindex = 1, noncanonique = L.noncanonique = 1,
    fichier = L.fichier = 1
FROM unnest([*IDS*], [*ETATS*], [*DATES*], [*NOINDEX*], [*NONCANONIQUES*], [*FICHIERS*])
  AS L (idp, etat, date, noindex, noncanonique, fichier)
WHERE P.idp = L.idp AND P.idp = ANY ([*IDS*])
