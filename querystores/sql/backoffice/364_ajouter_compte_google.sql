-- NOM texte, RT texte, IDA entier -> idgg
INSERT INTO commun.ga_compte (nom, refresh_token, idapp)
VALUES ([*NOM*], commun.chiffre([*RT*], [*CLE*]), [*IDA*]) RETURNING idgg
