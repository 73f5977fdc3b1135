-- IDPROJET entier, IDPROFIL entier
SET LOCAL search_path = "cr[*IDPROJET*]-[*IDPROFIL*]", pg_catalog;
-- What a screen worked out while the crawl ran is out of date.
DELETE FROM cache_contenu;
DELETE FROM cache_liancre;
-- Those of preparer_tables. A crawl that came out of a backup has them.
CREATE INDEX IF NOT EXISTS linkids ON link (ids);
CREATE INDEX IF NOT EXISTS linkidd ON link (idd);
CREATE INDEX IF NOT EXISTS link_extids ON link_ext (ids);
CREATE INDEX IF NOT EXISTS link_extidd ON link_ext (idd);
CREATE INDEX IF NOT EXISTS mcmc ON mc (mc);
CREATE INDEX IF NOT EXISTS occmcidm ON occmc (idm);
CREATE INDEX IF NOT EXISTS occmcidp ON occmc (idp);
CREATE INDEX IF NOT EXISTS prsetmc ON p_tmc (parse);
ANALYZE page, link, link_ext, pageext, redirect, duplicatetitremeta, duplicateh1, mc, occmc;
-- Last: until the end of the transaction no backup can begin.
TRUNCATE p_tmc, tmp_link, tmp_link_ext
