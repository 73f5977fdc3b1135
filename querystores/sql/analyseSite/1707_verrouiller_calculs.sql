-- IDPROJ entier, IDANA entier -> verrou
SELECT pg_advisory_xact_lock(hashtext('audit ' || [*IDPROJ*] || ' ' || [*IDANA*]))::text AS verrou
