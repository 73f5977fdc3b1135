-- NUMPRJ entier, IDG entier, IDMC entiers
INSERT INTO "prj[*NUMPRJ*]".groupemc_detail (idg, idmc) SELECT DISTINCT [*IDG*], unnest([*IDMC*])
