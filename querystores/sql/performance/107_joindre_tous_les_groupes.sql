-- IDPROJ entier -> fragment {SELECT 1 FROM "prj-10".res_pos P ...}
LEFT JOIN "prj[*IDPROJ*]".groupemc_detail G ON G.idmc = P.idmc
