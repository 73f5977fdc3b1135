-- -> rolname
SELECT rolname FROM pg_roles WHERE rolname = current_user
