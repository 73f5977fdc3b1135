-- IDP entier -> id
SELECT id FROM "prj[*IDP*]".analytics_recup LIMIT 1
