-- IDPROJET entier, IDPROFIL entier
SET LOCAL search_path = "cr[*IDPROJET*]-[*IDPROFIL*]", pg_catalog;
UPDATE page P SET nbls = coalesce(S.nb, 0), nble = coalesce(E.nb, 0), nblsext = coalesce(X.nb, 0)
FROM page T
LEFT JOIN (SELECT ids, sum(nb) AS nb FROM link GROUP BY ids) S ON S.ids = T.idp
LEFT JOIN (SELECT idd, sum(nb) AS nb FROM link GROUP BY idd) E ON E.idd = T.idp
LEFT JOIN (SELECT ids, sum(nb) AS nb FROM link_ext GROUP BY ids) X ON X.ids = T.idp
WHERE T.idp = P.idp
