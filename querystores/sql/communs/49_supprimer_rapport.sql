-- IDP entier, IDA entier, IDR entier
-- The next report is now compared with an older one, across the same change of weights.
INSERT INTO commun.parametredate (nom, idp, ida, idr, dateh)
SELECT D.nom, D.idp, D.ida, min(R.id), D.dateh
FROM commun.parametredate D JOIN "prj[*IDP*]".rapports R ON R.idprofil = D.ida AND R.id > D.idr
WHERE (D.nom, D.idp, D.idr) = ('autresPoids', [*IDP*], [*IDR*]) GROUP BY D.nom, D.idp, D.ida, D.dateh
ON CONFLICT DO NOTHING;
WITH d AS (DELETE FROM commun.parametredate WHERE idp = [*IDP*] AND idr = [*IDR*])
DELETE FROM "prj[*IDP*]".rapports WHERE id = [*IDR*]
