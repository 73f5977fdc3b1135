-- What a due date needs to know of the run before.
SET LOCAL search_path = commun, pg_catalog;

ALTER TABLE tache ADD COLUMN IF NOT EXISTS recolte boolean NOT NULL DEFAULT false;
ALTER TABLE tache ADD COLUMN IF NOT EXISTS suivie boolean NOT NULL DEFAULT false;
