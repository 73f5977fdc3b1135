-- IDPROJ entier, IDRAP entier -> date, id
SELECT date, id FROM "prj[*IDPROJ*]".rapports WHERE id = [*IDRAP*]
