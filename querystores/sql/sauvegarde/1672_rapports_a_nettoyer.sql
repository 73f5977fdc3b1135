-- IDP entier, AVANT date, GARDES entier -> id, idprofil
-- The finished reports of each analysis beyond the GARDES newest, and, with a date, only those before it.
SELECT id, idprofil
FROM (SELECT id, idprofil, date, row_number() OVER (PARTITION BY idprofil ORDER BY id DESC) AS rang
      FROM "prj[*IDP*]".rapports WHERE etat = 'F') R
WHERE rang > [*GARDES*] AND coalesce(date < [*AVANT*], [*AVANT*] IS NULL) ORDER BY idprofil, date
