-- Since when a run goes on that had stood still: its report takes that date.
SET LOCAL search_path = commun, pg_catalog;

ALTER TABLE tache ADD COLUMN IF NOT EXISTS reprise timestamp;
