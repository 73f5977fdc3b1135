-- IDPROJET entier -> nb
SELECT count(*) AS nb FROM "prj[*IDPROJET*]".profil_mc M JOIN "prj[*IDPROJET*]".profils P ON P.id = M.idprofil
WHERE P.typ IN ('POS', 'LEAD')
