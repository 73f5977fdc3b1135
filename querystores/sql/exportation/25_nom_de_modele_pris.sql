-- IDPRJ entier, NOM texte -> idu
SELECT idu FROM "prj[*IDPRJ*]".exp_model WHERE nom = [*NOM*]
