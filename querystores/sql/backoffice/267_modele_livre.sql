-- IDPROJET entier, IDPROFIL entier -> idpexportation, iduexportation
SELECT coalesce(idpexportation, -1) AS idpexportation, coalesce(iduexportation, -1) AS iduexportation
FROM "prj[*IDPROJET*]".profils WHERE id = [*IDPROFIL*]
