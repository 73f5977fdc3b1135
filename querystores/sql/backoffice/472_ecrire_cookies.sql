-- IDC entier, LOG texte, MDP texte, COOKIE texte, COOKIELU texte
UPDATE commun.gsc_compte
SET login = commun.chiffre([*LOG*], [*CLE*]), mdp = commun.chiffre([*MDP*], [*CLE*]),
    cookie = commun.chiffre([*COOKIE*], [*CLE*])
WHERE id = [*IDC*] AND coalesce(commun.clair(cookie, [*CLE*]), '') = [*COOKIELU*]
