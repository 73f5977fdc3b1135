-- IDPROJ entier, IDGMC entier -> fragment {SELECT 1 FROM "prj-10".res_pos P ...}
JOIN "prj[*IDPROJ*]".groupemc_detail G ON G.idmc = P.idmc AND G.idg = [*IDGMC*]
