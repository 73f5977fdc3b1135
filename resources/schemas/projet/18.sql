-- A rule may be a whole address. Each text stands once in the dictionaries of results.
SET LOCAL search_path = "prj[*NUMPRJ*]", pg_catalog;

ALTER TABLE groupeurl_detail ALTER COLUMN regle TYPE text;
CREATE UNIQUE INDEX src_urldet_url ON src_urldet (md5(url));
CREATE UNIQUE INDEX src_pres_url ON src_pres (md5(url));
CREATE UNIQUE INDEX src_urldom_domaine ON src_urldom (regexp_replace(nomdomaine, '^https?://', ''));
-- What a request wrote before goes when it is asked again, however much the others have gathered meanwhile.
CREATE INDEX IF NOT EXISTS res_leadtmp_requete ON res_leadtmp (idrapport, idmc, idor);
CREATE INDEX IF NOT EXISTS res_prestmp_requete ON res_prestmp (idrapport, idurl, idor);

UPDATE version SET vers = 18;
