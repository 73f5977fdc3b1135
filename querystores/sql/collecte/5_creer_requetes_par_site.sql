-- IDPROJET entier, IDRAPPORT entier, TYPE texte, IDORS entiers, PROF entier
INSERT INTO "prj[*IDPROJET*]".reqlisting (idr, idor, idurl, prof, type, etat)
SELECT R.id, O.idor, U.idurl, [*PROF*], [*TYPE*],
       CASE WHEN O.idor = ANY ([*IDORS*]) THEN 'AT' ELSE 'ER' END
FROM "prj[*IDPROJET*]".rapports R
CROSS JOIN (SELECT DISTINCT idor FROM "prj[*IDPROJET*]".rapport_or WHERE idrapport = [*IDRAPPORT*]) O
CROSS JOIN (SELECT DISTINCT idurl FROM "prj[*IDPROJET*]".rapport_url WHERE idrapport = [*IDRAPPORT*]) U
WHERE R.id = [*IDRAPPORT*] ORDER BY U.idurl, O.idor
