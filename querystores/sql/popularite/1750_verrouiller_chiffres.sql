-- IDPROJ entier, IDRAP entier -> verrou
SELECT pg_advisory_xact_lock([*IDPROJ*], -idprofil)::text AS verrou FROM "prj[*IDPROJ*]".rapports WHERE id = [*IDRAP*]
