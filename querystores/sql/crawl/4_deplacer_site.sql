-- IDPROJET entier, IDPROFIL entier, URL texte
UPDATE "cr[*IDPROJET*]-[*IDPROFIL*]".profil_info SET urlsaisie = coalesce(urlsaisie, url), url = [*URL*]
