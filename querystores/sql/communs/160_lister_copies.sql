-- NOM texte {krvglobal_backup_} -> datname
-- Number 1 is the safety copy of a restore.
SELECT datname FROM pg_database
WHERE starts_with(datname, [*NOM*]) AND substr(datname, length([*NOM*]) + 1) ~ '^([2-9]|[1-9][0-9]+)$'
ORDER BY 1
