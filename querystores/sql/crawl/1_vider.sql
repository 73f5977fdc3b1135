-- IDPROJET entier, IDPROFIL entier
SET LOCAL search_path = "cr[*IDPROJET*]-[*IDPROFIL*]", pg_catalog;
-- An export holds page until it has read all. A screen's statement may hold another table and wait for page: to wait
-- for that one while holding page would be a deadlock, so page is given back and asked for again.
DO $$
BEGIN
  LOOP
    BEGIN
      LOCK TABLE page;
      LOCK TABLE link, link_ext, pageext, redirect, duplicatetitremeta, duplicateh1, mc, occmc, cache_contenu, cache_liancre, crawl NOWAIT;
      EXIT;
    EXCEPTION WHEN lock_not_available THEN
      PERFORM pg_sleep(0.1);
    END;
  END LOOP;
END $$;
TRUNCATE page, link, link_ext, pageext, redirect, duplicatetitremeta, duplicateh1, mc, occmc, cache_contenu,
  cache_liancre, infop, html, p_tmc, tmp_link, tmp_link_ext, fichier, crawl RESTART IDENTITY;
SET LOCAL search_path = DEFAULT
