-- IDPROJ entier -> id, nomdomaine
-- As users write them and as requests do: "пример.рф", "xn--e1afmkfd.xn--p1ai".
SELECT id, nomdomaine FROM "prj[*IDPROJ*]".src_urldom
WHERE octet_length(nomdomaine) > length(nomdomaine) OR nomdomaine LIKE '%xn--%' ORDER BY id
