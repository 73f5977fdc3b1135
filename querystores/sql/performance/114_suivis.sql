-- IDPROJ entier, IDPROFIL entier, LISTE brut {url}, IDS entiers -> idrapport, id
-- Without IDS: all.
SELECT L.idrapport, L.id[*LISTE*] AS id
FROM "prj[*IDPROJ*]".rapports R JOIN "prj[*IDPROJ*]".rapport_[*LISTE*] L ON L.idrapport = R.id
WHERE R.idprofil = [*IDPROFIL*] AND (cardinality([*IDS*]::integer[]) = 0 OR L.id[*LISTE*] = ANY ([*IDS*]::integer[]))
