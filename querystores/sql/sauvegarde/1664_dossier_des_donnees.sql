--  -> dossier
SELECT current_setting('data_directory') AS dossier
