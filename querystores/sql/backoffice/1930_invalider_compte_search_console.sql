-- IDC entier, RT texte, COOKIELU texte
UPDATE commun.gsc_compte SET valide = false
WHERE id = [*IDC*] AND coalesce(commun.clair(refresh_token, [*CLE*]), '') = [*RT*]
  AND coalesce(commun.clair(cookie, [*CLE*]), '') = [*COOKIELU*]
