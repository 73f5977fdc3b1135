-- NUMPRJ entier, IDGS entier, IDURLS entiers
INSERT INTO "prj[*NUMPRJ*]".groupesite_detail (idgs, idurl)
SELECT G.idgs, unnest([*IDURLS*]) FROM "prj[*NUMPRJ*]".groupesite G WHERE G.idgs = [*IDGS*]
