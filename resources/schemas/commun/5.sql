-- Why a task stands still, for the task window.
SET LOCAL search_path = commun, pg_catalog;

ALTER TABLE tache ADD COLUMN IF NOT EXISTS raison text NOT NULL DEFAULT '';
