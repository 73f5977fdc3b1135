-- IDPROJET entier, IDPROFIL entier, TABLE brut {pageext} -> total, faites
SELECT count(*) AS total, count(*) FILTER (WHERE etat <> 0) AS faites FROM "cr[*IDPROJET*]-[*IDPROFIL*]".[*TABLE*]
