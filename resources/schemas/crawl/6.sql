-- A page's blocking factors go by its first H1: they are counted anew where a page has several.
SET LOCAL search_path = "cr[*IDP*]-[*IDA*]", pg_catalog;

UPDATE page SET nbfacbloq = NULL WHERE idp IN (SELECT idp FROM duplicateh1 GROUP BY idp HAVING count(*) > 1);
