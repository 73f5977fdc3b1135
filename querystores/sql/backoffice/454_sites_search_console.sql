-- IDGG entier -> url
SELECT url FROM commun.gsc_site WHERE idcompte = [*IDGG*] ORDER BY url
