-- -> datname
SELECT datname FROM pg_database WHERE datname ~ '^krvglobal(_backup_[0-9]+)?$' ORDER BY 1
