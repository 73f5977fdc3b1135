-- What the site audit shows of the last pages, the first H1 and the indexable pages.
SET LOCAL search_path = "cr[*IDP*]-[*IDA*]", pg_catalog;

ALTER TABLE page
  ADD COLUMN noindex boolean NOT NULL DEFAULT false,
  ADD COLUMN noncanonique boolean NOT NULL DEFAULT false,
  ADD COLUMN datelue timestamp;
ALTER TABLE duplicateh1 ADD COLUMN ordre integer NOT NULL DEFAULT 1;
ALTER TABLE sm_filtreurl ALTER COLUMN filtre TYPE text;
CREATE INDEX occmcidp ON occmc (idp);
CREATE INDEX link_extids ON link_ext (ids);
CREATE INDEX link_extidd ON link_ext (idd);
