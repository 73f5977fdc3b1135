-- A line without a scheme ("www.a.fr/blog") is no page's address: it stands for all that contain it, as it always did.
SET LOCAL search_path = "cr[*IDP*]-[*IDA*]", pg_catalog;

UPDATE sm_filtreurl SET page = false WHERE page AND commun.adressecomparee(filtre) !~ '^https?://';
