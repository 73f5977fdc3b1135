-- IDPRJ entier, IDU entier, NOM texte
WITH favori AS (UPDATE commun.exp_favori SET nom = [*NOM*] WHERE idp = [*IDPRJ*] AND idu = [*IDU*])
UPDATE "prj[*IDPRJ*]".exp_model SET nom = [*NOM*] WHERE idu = [*IDU*]
