-- IDPRJ entier, NOM texte, TYPE texte, IDCSS entier -> idu
INSERT INTO "prj[*IDPRJ*]".exp_model (nom, typemod, favoris, idcss) VALUES ([*NOM*], [*TYPE*], false, [*IDCSS*])
RETURNING idu
