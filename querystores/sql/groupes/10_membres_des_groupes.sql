-- NUMPRJ entier -> idg, idmc
SELECT idg, idmc FROM "prj[*NUMPRJ*]".groupemc_detail
