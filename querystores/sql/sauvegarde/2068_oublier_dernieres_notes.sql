-- IDP entier
-- The weights of engines and ranks are the machine's own: each analysis's newest report is scored anew, so that the next
-- one is compared with it by the same.
DELETE FROM commun.parametredate
WHERE nom = 'cachScorePerf' AND idp = [*IDP*]
  AND idr IN (SELECT max(id) FROM "prj[*IDP*]".rapports WHERE etat = 'F' GROUP BY idprofil)
