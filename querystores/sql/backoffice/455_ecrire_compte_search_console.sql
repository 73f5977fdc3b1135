-- ID entier, NOM texte, RT texte, IDA entier, LOGIN texte, MDP texte, COOKIE texte
UPDATE commun.gsc_compte
SET nom = [*NOM*], refresh_token = commun.chiffre([*RT*], [*CLE*]), idapp = [*IDA*], valide = true,
    login = commun.chiffre([*LOGIN*], [*CLE*]), mdp = commun.chiffre([*MDP*], [*CLE*]),
    cookie = commun.chiffre([*COOKIE*], [*CLE*])
WHERE id = [*ID*]
