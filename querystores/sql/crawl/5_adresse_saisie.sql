-- IDPROJET entier, IDPROFIL entier -> url
SELECT coalesce(urlsaisie, url) AS url FROM "cr[*IDPROJET*]-[*IDPROFIL*]".profil_info
