-- IDP entier, IDU entier
UPDATE "prj[*IDP*]".exp_model SET favoris = false WHERE idu = [*IDU*]
