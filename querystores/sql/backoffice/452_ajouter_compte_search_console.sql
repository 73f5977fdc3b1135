-- NOM texte, RT texte, IDA entier, LOGIN texte, MDP texte, COOKIE texte -> id
INSERT INTO commun.gsc_compte (nom, refresh_token, idapp, login, mdp, cookie)
VALUES ([*NOM*], commun.chiffre([*RT*], [*CLE*]), [*IDA*], commun.chiffre([*LOGIN*], [*CLE*]),
        commun.chiffre([*MDP*], [*CLE*]), commun.chiffre([*COOKIE*], [*CLE*])) RETURNING id
