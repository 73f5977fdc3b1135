-- IDPROJ entier, IDRAP entier, IDGMC entier -> fragment {SELECT 3 ...}
* (SELECT count(DISTINCT M.idmc) FROM "prj[*IDPROJ*]".rapport_mc M
JOIN "prj[*IDPROJ*]".groupemc_detail D ON D.idmc = M.idmc AND D.idg = [*IDGMC*] WHERE M.idrapport = [*IDRAP*])
