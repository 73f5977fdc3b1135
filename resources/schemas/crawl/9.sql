-- Redirects and errors are no pages any more: the shares of the pages that have a word are worked out anew.
SET LOCAL search_path = "cr[*IDP*]-[*IDA*]", pg_catalog;

DELETE FROM cache_contenu;
