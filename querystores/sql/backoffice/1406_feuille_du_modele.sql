-- IDPROJET entier, COMMUN booleen, IDU entier -> idcss
SELECT idcss FROM commun.exp_model WHERE [*COMMUN*] AND idu = [*IDU*]
UNION ALL
SELECT coalesce(idcss, 1) FROM "prj[*IDPROJET*]".exp_model WHERE NOT [*COMMUN*] AND idu = [*IDU*]
