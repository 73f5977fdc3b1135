-- IDPRJ entier, IDU entier
DELETE FROM "prj[*IDPRJ*]".exp_modeldetail WHERE idu = [*IDU*]
