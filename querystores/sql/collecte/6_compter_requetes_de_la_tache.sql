-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier
UPDATE commun.tache T SET fait = 0, total = R.nb, nbvjx = CASE WHEN R.vjxactif THEN R.nb ELSE 0 END
FROM (SELECT count(Q.idu) FILTER (WHERE Q.etat = 'AT') AS nb, coalesce(bool_or(P.vjxactif), false) AS vjxactif
      FROM "prj[*IDPROJET*]".profils P LEFT JOIN "prj[*IDPROJET*]".reqlisting Q ON Q.idr = [*IDRAPPORT*]
      WHERE P.id = [*IDPROFIL*]) R
WHERE T.idpr = [*IDPROJET*] AND T.idpro = [*IDPROFIL*]
