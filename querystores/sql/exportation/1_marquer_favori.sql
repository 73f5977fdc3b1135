-- IDP entier, IDU entier
UPDATE "prj[*IDP*]".exp_model SET favoris = true WHERE idu = [*IDU*]
