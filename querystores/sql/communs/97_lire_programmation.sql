-- ID entier, IDPROJET entier -> programmation, prochain, dernier
-- A run that is still under way counts as the last one.
SELECT programmation, prochain,
  greatest(dernier, (SELECT max(date) FROM "prj[*IDPROJET*]".rapports WHERE idprofil = P.id)) AS dernier
FROM "prj[*IDPROJET*]".profils P WHERE id = [*ID*]
