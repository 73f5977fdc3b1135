-- IDPROJET entier, IDRAPPORT entier, TYPE texte, IDORS entiers
INSERT INTO "prj[*IDPROJET*]".reqlisting (idr, idor, idmc, prof, type, etat)
SELECT R.id, O.idor, M.idmc, R.prof, [*TYPE*],
       CASE WHEN O.idor = ANY ([*IDORS*]) THEN 'AT' ELSE 'ER' END
FROM "prj[*IDPROJET*]".rapports R
CROSS JOIN (SELECT DISTINCT idor FROM "prj[*IDPROJET*]".rapport_or WHERE idrapport = [*IDRAPPORT*]) O
CROSS JOIN (SELECT DISTINCT idmc FROM "prj[*IDPROJET*]".rapport_mc WHERE idrapport = [*IDRAPPORT*]) M
WHERE R.id = [*IDRAPPORT*] ORDER BY M.idmc, O.idor
