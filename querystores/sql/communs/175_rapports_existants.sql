-- PRJ entier -> fragment {SELECT 1 WHERE 1 IN (...)}
SELECT id FROM "prj[*PRJ*]".rapports WHERE id IS NOT NULL
