-- IDGMC entier -> fragment {SELECT 1 FROM "prj-10".groupemc_detail G WHERE true ...}
AND G.idg = [*IDGMC*]
