-- IDPRJ entier, IDU entier -> typebloc, ordre, valeur, image, extention
SELECT typebloc, ordre, valeur, image, extention FROM "prj[*IDPRJ*]".exp_modeldetail WHERE idu = [*IDU*] ORDER BY ordre
