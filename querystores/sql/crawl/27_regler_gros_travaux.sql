-- IDPROJET entier, IDPROFIL entier
-- For one transaction that joins whole tables. They were just filled: the planner may take a million rows for one.
SET LOCAL enable_nestloop = off;
SET LOCAL jit = off;
SET LOCAL work_mem = '64MB';
SET LOCAL maintenance_work_mem = '128MB'
