-- A line of the sitemap's filter that is a page's address stands for that page alone, also once the page is gone. One
-- without a scheme ("www.a.fr/blog") is none: it stands for all that contain it.
SET LOCAL search_path = "cr[*IDP*]-[*IDA*]", pg_catalog;

ALTER TABLE sm_filtreurl ADD COLUMN page boolean NOT NULL DEFAULT false;
ALTER TABLE sm_filtreurl ADD COLUMN rang serial; -- the order of the lines

UPDATE sm_filtreurl SET page = true
FROM profil_info I, page P
WHERE commun.adressecomparee(filtre) ~ '^https?://' AND regexp_replace(commun.adressecomparee(filtre), '^https?://', '') =
      regexp_replace(commun.adressecomparee(I.url), '^https?://', '') || P.url;
