-- IDPRJ entier, IDU entier, IDCSS entier
WITH favori AS (UPDATE commun.exp_favori SET idcss = [*IDCSS*] WHERE idp = [*IDPRJ*] AND idu = [*IDU*])
UPDATE "prj[*IDPRJ*]".exp_model SET idcss = [*IDCSS*] WHERE idu = [*IDU*]
