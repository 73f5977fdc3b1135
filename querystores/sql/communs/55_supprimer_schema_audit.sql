-- IDP entier, IDA entier, IDR entier
DROP SCHEMA IF EXISTS "cr[*IDP*]-[*IDA*]" CASCADE
