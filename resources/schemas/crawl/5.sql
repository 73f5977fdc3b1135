-- What the crawler needs to go on after a stop.
SET LOCAL search_path = "cr[*IDP*]-[*IDA*]", pg_catalog;

-- At most one row: the report that the tables hold, its last finished step, and whether the site is on a private address.
CREATE TABLE crawl (
  idr integer NOT NULL,
  etape text NOT NULL,
  prive boolean NOT NULL
);

-- Files that are known by their extension, while they are checked.
CREATE TABLE fichier (
  idp serial PRIMARY KEY,
  url text NOT NULL,
  etat integer NOT NULL DEFAULT 0
);
ALTER TABLE tmp_link ADD COLUMN fichier boolean NOT NULL DEFAULT false;

ALTER TABLE page
  ADD COLUMN redirections smallint NOT NULL DEFAULT 0, -- in a row, that led to it
  ADD COLUMN fichier boolean NOT NULL DEFAULT false;   -- its answer was no HTML: the row goes after the crawl

-- The address as it was entered, once redirects have replaced it.
ALTER TABLE profil_info ADD COLUMN urlsaisie text;

CREATE UNIQUE INDEX pageextidp ON pageext (idp);
