-- IDPRJ entier, IDU entier
WITH favori AS (DELETE FROM commun.exp_favori WHERE idp = [*IDPRJ*] AND idu = [*IDU*])
DELETE FROM "prj[*IDPRJ*]".exp_model WHERE idu = [*IDU*]
