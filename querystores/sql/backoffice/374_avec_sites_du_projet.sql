-- IDP entier -> fragment {SELECT 0, 0, '' ...}
UNION ALL (SELECT [*IDP*], id, nomdomaine FROM "prj[*IDP*]".url)
