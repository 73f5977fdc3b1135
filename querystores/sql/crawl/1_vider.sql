-- IDPROJET entier, IDPROFIL entier
SET LOCAL search_path = "cr[*IDPROJET*]-[*IDPROFIL*]", pg_catalog;
-- Readers start from page: whoever has it first has them all, and nobody waits in a circle.
LOCK TABLE page;
TRUNCATE page, link, link_ext, pageext, redirect, duplicatetitremeta, duplicateh1, mc, occmc, cache_contenu,
  cache_liancre, infop, html, p_tmc, tmp_link, tmp_link_ext, fichier, crawl RESTART IDENTITY;
SET LOCAL search_path = DEFAULT
