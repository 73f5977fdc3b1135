-- AND_IDOR brut {}, AND_MOTS brut {}, IDOR entier, IDPROJ entier, IDPROFIL entier, MOTS entiers -> id
-- The reports of which all these requests have failed. One answered request tells otherwise: LIMIT has it looked for
-- report by report, where a join would read the requests of all years.
SELECT R.id FROM "prj[*IDPROJ*]".rapports R
WHERE R.idprofil = [*IDPROFIL*] AND R.etat = 'F'
  AND EXISTS (SELECT FROM "prj[*IDPROJ*]".reqlisting WHERE idr = R.id AND etat IN ('AT', 'EC', 'ER'))
  AND (SELECT true FROM "prj[*IDPROJ*]".reqlisting P WHERE P.idr = R.id AND P.etat = 'FI' [*AND_IDOR*] [*AND_MOTS*] LIMIT 1) IS NULL
  AND (SELECT true FROM "prj[*IDPROJ*]".reqlisting P WHERE P.idr = R.id [*AND_IDOR*] [*AND_MOTS*] LIMIT 1)
