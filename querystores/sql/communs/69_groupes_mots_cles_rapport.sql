-- IDPROJ entier, IDRAPPORT entier -> id, nom
SELECT id, nomgroupe AS nom FROM "prj[*IDPROJ*]".groupemc G
WHERE EXISTS (SELECT FROM "prj[*IDPROJ*]".groupemc_detail D JOIN "prj[*IDPROJ*]".rapport_mc R ON R.idmc = D.idmc
              WHERE D.idg = G.id AND R.idrapport = [*IDRAPPORT*])
ORDER BY 2, 1
