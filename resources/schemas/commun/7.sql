-- How a run waits: for its network, which is no failure of its own, and since when it has collected nothing.
SET LOCAL search_path = commun, pg_catalog;

ALTER TABLE tache ADD COLUMN IF NOT EXISTS sansreseau boolean NOT NULL DEFAULT false;
ALTER TABLE tache ADD COLUMN IF NOT EXISTS arret timestamp;
