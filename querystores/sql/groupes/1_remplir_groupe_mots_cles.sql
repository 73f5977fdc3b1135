-- NUMPRJ entier, IDG entier, IDMC entiers
INSERT INTO "prj[*NUMPRJ*]".groupemc_detail (idg, idmc)
SELECT G.id, M.id FROM "prj[*NUMPRJ*]".groupemc G JOIN "prj[*NUMPRJ*]".mc M ON M.id = ANY ([*IDMC*]) WHERE G.id = [*IDG*]
