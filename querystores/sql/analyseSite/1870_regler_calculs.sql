--
-- For a transaction that groups whole tables.
SET LOCAL jit = off;
SET LOCAL work_mem = '64MB'
