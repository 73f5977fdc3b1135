-- A line of the sitemap's filter that names a page stands for that page alone, also once the page is gone.
SET LOCAL search_path = "cr[*IDP*]-[*IDA*]", pg_catalog;

ALTER TABLE sm_filtreurl ADD COLUMN page boolean NOT NULL DEFAULT false;
ALTER TABLE sm_filtreurl ADD COLUMN rang serial; -- the order of the lines

UPDATE sm_filtreurl SET page = true
FROM profil_info I, page P
WHERE regexp_replace(commun.adressecomparee(filtre), '^https?://', '') =
      regexp_replace(commun.adressecomparee(I.url), '^https?://', '') || P.url;
