-- IDP entier, IDU entier, IDCSS entier, NOM texte, TYPEM texte
INSERT INTO commun.exp_favori (idp, idu, idcss, nom, typemod) VALUES ([*IDP*], [*IDU*], [*IDCSS*], [*NOM*], [*TYPEM*])
ON CONFLICT (idp, idu) DO UPDATE SET idcss = excluded.idcss, nom = excluded.nom, typemod = excluded.typemod
