-- IDGG entier -> idcompte, url
SELECT idcompte, url FROM commun.gsc_site WHERE idcompte = [*IDGG*] ORDER BY url
