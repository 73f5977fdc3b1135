-- IDPROJET entier, IDPROFIL entier
SET LOCAL search_path = "cr[*IDPROJET*]-[*IDPROFIL*]", pg_catalog;
UPDATE mc M SET totoc = T.oc, sumd = T.d, totp = T.pages
FROM (SELECT idm, sum(oc) AS oc, sum(d::float8) AS d, count(*) AS pages FROM occmc GROUP BY idm) T WHERE T.idm = M.idm;
-- No word of p_tmc stands in mc yet.
SELECT setval('mc_idm_seq', max(idm)) FROM mc;
INSERT INTO mc (mc, totoc, sumd, totp) SELECT m, sum(oc), sum(d::float8), count(*) FROM p_tmc GROUP BY m;
INSERT INTO occmc (idp, idm, oc, d) SELECT T.idp, M.idm, T.oc, T.d FROM p_tmc T JOIN mc M ON M.mc = T.m
