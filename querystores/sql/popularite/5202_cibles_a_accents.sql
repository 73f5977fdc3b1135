-- IDPROJ entier, IDRAP entier, IDPREC entier -> url
-- Links to hosts that aren't written as requests name them.
SELECT DISTINCT urldestdet AS url FROM "prj[*IDPROJ*]".res_notoanapd
WHERE idr IN ([*IDRAP*], [*IDPREC*]) AND urldestdet ~ '^[a-zA-Z]+://[^/?#]*[^ -~]'
