-- IDPROJ entier, IDRAP1 entier -> verrou
SELECT pg_advisory_xact_lock([*IDPROJ*], [*IDRAP1*])::text AS verrou
