-- IDPROJET entier -> id, typ, programmation, motscles, moteurs, sites
SELECT id, typ::text, programmation,
       (SELECT count(*) FROM "prj[*IDPROJET*]".profil_mc WHERE idprofil = P.id) AS motscles,
       (SELECT count(*) FROM "prj[*IDPROJET*]".profil_or WHERE idprofil = P.id) AS moteurs,
       (SELECT count(*) FROM "prj[*IDPROJET*]".profil_url WHERE idprofil = P.id) AS sites
FROM "prj[*IDPROJET*]".profils P ORDER BY id
