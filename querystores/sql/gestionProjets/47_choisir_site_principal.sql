-- IDPRJ entier, IDPROP entier
UPDATE "prj[*IDPRJ*]".url SET propr = (id = [*IDPROP*])
WHERE EXISTS (SELECT FROM "prj[*IDPRJ*]".url WHERE id = [*IDPROP*])
