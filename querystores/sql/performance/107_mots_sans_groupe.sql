-- IDPROJ entier, IDGMC entier -> idmc
-- Of all reports: a keyword that has left the project still has its results.
SELECT M.idmc FROM (SELECT idmc FROM "prj[*IDPROJ*]".rapport_mc GROUP BY 1) M
WHERE NOT EXISTS (SELECT FROM "prj[*IDPROJ*]".groupemc_detail G WHERE G.idmc = M.idmc) ORDER BY 1
