-- IDPROJ entier, HOTES textes -> id, nomdomaine
-- Hosts with accents, as users write them and as requests do ("пример.рф", "xn--e1afmkfd.xn--p1ai"), and these.
SELECT id, nomdomaine FROM "prj[*IDPROJ*]".src_urldom
WHERE octet_length(nomdomaine) > length(nomdomaine) OR nomdomaine LIKE '%xn--%'
UNION SELECT id, nomdomaine FROM "prj[*IDPROJ*]".src_urldom
WHERE regexp_replace(nomdomaine, '^https?://', '') = ANY ([*HOTES*]) ORDER BY id
