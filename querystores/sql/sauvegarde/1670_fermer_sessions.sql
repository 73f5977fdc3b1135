-- NOM texte
SELECT pg_terminate_backend(pid) FROM pg_stat_activity WHERE datname = [*NOM*] AND pid <> pg_backend_pid()
