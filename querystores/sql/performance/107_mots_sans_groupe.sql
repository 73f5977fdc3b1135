-- IDPROJ entier, IDGMC entier -> idmc
-- Of all reports: a keyword that has left the project still has its results.
SELECT idmc FROM "prj[*IDPROJ*]".rapport_mc EXCEPT SELECT idmc FROM "prj[*IDPROJ*]".groupemc_detail ORDER BY 1
