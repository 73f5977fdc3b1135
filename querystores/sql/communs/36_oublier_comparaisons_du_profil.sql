-- IDP entier, IDA entier, IDR entier
WITH r AS (SELECT id FROM "prj[*IDP*]".rapports WHERE idprofil = [*IDA*]),
  a AS (DELETE FROM "prj[*IDP*]".cache_meilpos WHERE idrapport IN (SELECT id FROM r)),
  b AS (DELETE FROM "prj[*IDP*]".cache_meilposprec WHERE idrapport IN (SELECT id FROM r)),
  c AS (DELETE FROM "prj[*IDP*]".cache_syntbl WHERE idrapport IN (SELECT id FROM r))
DELETE FROM "prj[*IDP*]".res_notosynthese WHERE idr IN (SELECT id FROM r)
