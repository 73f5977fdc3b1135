-- A rule may be a whole address. Each text stands once in the dictionaries of results.
SET LOCAL search_path = "prj[*NUMPRJ*]", pg_catalog;

ALTER TABLE groupeurl_detail ALTER COLUMN regle TYPE text;

-- Where a text stands twice, its first id takes over.
DO $$
DECLARE
  d record;
  usage text[];
BEGIN
  FOR d IN SELECT * FROM (VALUES
    ('src_urldet', 'md5(url)',
     ARRAY[['res_lead', 'urldet'], ['res_noto', 'urldet'], ['res_notoanap', 'idp'], ['res_notoanapd', 'idp'],
           ['anac_pages', 'idpages']]),
    ('src_pres', 'md5(url)', ARRAY[['res_pres', 'urldet']]),
    ('src_urldom', $r$regexp_replace(nomdomaine, '^https?://', '')$r$,
     ARRAY[['res_lead', 'url'], ['res_noto', 'url'], ['res_notoanap', 'ids'], ['res_notoanapd', 'ids'],
           ['res_notoprsite', 'ids'], ['groupesite_detail', 'idurl']])) AS t (nom, texte, usages)
  LOOP
    EXECUTE format('CREATE TEMP TABLE repetes ON COMMIT DROP AS SELECT place, id, premier
                    FROM (SELECT ctid AS place, id, min(id) OVER (PARTITION BY %2$s) AS premier FROM %1$I) T
                    WHERE id <> premier', d.nom, d.texte);
    FOREACH usage SLICE 1 IN ARRAY d.usages LOOP
      EXECUTE format('UPDATE %1$I SET %2$I = premier FROM repetes WHERE id = %2$I', usage[1], usage[2]);
    END LOOP;
    EXECUTE format('DELETE FROM %1$I USING repetes WHERE %1$I.ctid = place', d.nom);
    DROP TABLE repetes;
  END LOOP;
END $$;
CREATE UNIQUE INDEX src_urldet_url ON src_urldet (md5(url));
CREATE UNIQUE INDEX src_pres_url ON src_pres (md5(url));
CREATE UNIQUE INDEX src_urldom_domaine ON src_urldom (regexp_replace(nomdomaine, '^https?://', ''));
-- What a request wrote before goes when it is asked again, however much the others have gathered meanwhile.
CREATE INDEX IF NOT EXISTS res_leadtmp_requete ON res_leadtmp (idrapport, idmc, idor);
CREATE INDEX IF NOT EXISTS res_prestmp_requete ON res_prestmp (idrapport, idurl, idor);
