-- IDPROJ entier, FILTREGMC entier -> fragment {SELECT 1 FROM "prj-10".res_pos P ...}
JOIN (SELECT DISTINCT idg, idmc FROM "prj[*IDPROJ*]".groupemc_detail WHERE [*FILTREGMC*] < 1 OR idg = [*FILTREGMC*]) G ON G.idmc = P.idmc
