--
-- Runs that were being stopped for good when that failed, or when the program was killed.
UPDATE commun.tache SET pause = 'N' WHERE pause = 'A'
