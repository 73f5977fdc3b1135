-- IDPRJ entier, IDU entier, ORDRE entier, TYPE entier, VALEUR octets, IMAGE octets, EXTENTION texte
INSERT INTO "prj[*IDPRJ*]".exp_modeldetail (idu, ordre, typebloc, valeur, image, extention)
VALUES ([*IDU*], [*ORDRE*], [*TYPE*], nullif([*VALEUR*], ''::bytea), nullif([*IMAGE*], ''::bytea),
        nullif([*EXTENTION*], ''))
