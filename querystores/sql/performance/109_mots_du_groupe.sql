-- IDPROJ entier, IDGMC entier -> idmc
SELECT DISTINCT idmc FROM "prj[*IDPROJ*]".groupemc_detail WHERE idg = [*IDGMC*] ORDER BY 1
