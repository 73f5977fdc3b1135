-- IDPROJ entier, IDANA entier, RESULTATS entiers -> verrou
SELECT pg_advisory_xact_lock(hashtext('audit ' || [*IDPROJ*] || ' ' || [*IDANA*]), resultat::integer)::text AS verrou
FROM unnest([*RESULTATS*]) resultat
