-- IDPROJ entier -> fragment {SELECT 1 FROM "prj[*IDPROJ*]".res_pos R ...}
JOIN "prj[*IDPROJ*]".groupemc_detail G ON G.idmc = R.idmc
