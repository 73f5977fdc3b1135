-- NOM texte
-- PostgreSQL ends its own workers there by itself. Only a superuser could.
SELECT pg_terminate_backend(pid) FROM pg_stat_activity
WHERE datname = [*NOM*] AND pid <> pg_backend_pid() AND backend_type = 'client backend'
