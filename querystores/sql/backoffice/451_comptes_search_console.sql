-- -> idgg, idapp, nom, refresh_tokenD, loginD, mdpD, cookieD, valide
SELECT id AS idgg, idapp, nom, commun.clair(refresh_token, [*CLE*]) AS refresh_tokenD,
       commun.clair(login, [*CLE*]) AS loginD, commun.clair(mdp, [*CLE*]) AS mdpD,
       commun.clair(cookie, [*CLE*]) AS cookieD, valide
FROM commun.gsc_compte ORDER BY id
