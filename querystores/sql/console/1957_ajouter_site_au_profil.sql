-- IDPROJET entier, IDPROFIL entier, IDURL entier
INSERT INTO "prj[*IDPROJET*]".profil_url (idprofil, idurl) VALUES ([*IDPROFIL*], [*IDURL*])
