-- NOM_BASE texte -> datname
SELECT datname FROM pg_database WHERE datname = [*NOM_BASE*]
