-- IDP entier, IDU entier -> idu
SELECT idu FROM "prj[*IDP*]".exp_model WHERE idu = [*IDU*] FOR UPDATE
