-- IDPROJET entier, IDPROFIL entier
SET LOCAL search_path = "cr[*IDPROJET*]-[*IDPROFIL*]", pg_catalog;
-- Building an index at the end is faster than keeping it up, and doesn't slow down as the site grows: ranger_tables.
DROP INDEX IF EXISTS linkids, linkidd, link_extids, link_extidd, mcmc, occmcidm, occmcidp, prsetmc;
-- Five redirects in a row may lead to the home page, but only two to any other.
INSERT INTO page (idp, url, etat, redirections) VALUES (1, '/', 0, -3);
SET LOCAL search_path = DEFAULT
