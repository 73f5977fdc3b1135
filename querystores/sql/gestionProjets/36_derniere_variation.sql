-- NOW date, IDPRJ entier -> dernier, variation, id, typ, nomD
SELECT dernier, coalesce(variation, 0) AS variation, id, typ::text, commun.clair(nom, [*CLE*]) AS nomD
FROM "prj[*IDPRJ*]".profils WHERE typ IN ('POS', 'NOT', 'LEAD') AND dernier <= [*NOW*]
ORDER BY dernier DESC, id DESC LIMIT 1
