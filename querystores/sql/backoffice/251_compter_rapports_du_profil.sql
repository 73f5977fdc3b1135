-- IDPROJET entier, IDRAPPORT entier
UPDATE "prj[*IDPROJET*]".profils P SET nbr = (
  SELECT count(*) FROM "prj[*IDPROJET*]".rapports R WHERE R.idprofil = P.id AND R.etat = 'F')
WHERE P.id = (SELECT idprofil FROM "prj[*IDPROJET*]".rapports WHERE id = [*IDRAPPORT*])
