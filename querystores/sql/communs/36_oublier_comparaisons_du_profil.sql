-- IDP entier, IDA entier, IDR entier
-- What other reports hold that was worked out with this one. Figures of backlinks know only the report before.
WITH r AS (SELECT id, etat FROM "prj[*IDP*]".rapports WHERE idprofil = [*IDA*]),
  suivant AS (SELECT min(id) AS id FROM r WHERE id > [*IDR*] AND etat = 'F'),
  a AS (DELETE FROM "prj[*IDP*]".cache_meilpos WHERE idrapport IN (SELECT id FROM r)),
  b AS (DELETE FROM "prj[*IDP*]".cache_meilposprec WHERE idrapport IN (SELECT id FROM r)),
  c AS (DELETE FROM "prj[*IDP*]".cache_syntbl WHERE idrapport IN (SELECT id FROM suivant))
DELETE FROM "prj[*IDP*]".res_notosynthese WHERE idr IN (SELECT id FROM suivant)
