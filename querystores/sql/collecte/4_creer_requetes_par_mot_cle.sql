-- IDPROJET entier, IDRAPPORT entier, TYPE texte, IDORS entiers, RELAIS booleen
-- Only the relay is told a country.
INSERT INTO "prj[*IDPROJET*]".reqlisting (idr, idor, idmc, prof, type, etat, pays)
SELECT R.id, O.idor, M.idmc, R.prof, [*TYPE*],
       CASE WHEN O.idor = ANY ([*IDORS*]) THEN 'AT' ELSE 'ER' END,
       (SELECT max(P.pays) FROM "prj[*IDPROJET*]".profil_or P JOIN "prj[*IDPROJET*]".profils A ON A.id = P.idprofil
        WHERE P.idprofil = R.idprofil AND P.idor = O.idor AND A.vjxactif AND [*RELAIS*])
FROM "prj[*IDPROJET*]".rapports R
CROSS JOIN (SELECT DISTINCT idor FROM "prj[*IDPROJET*]".rapport_or WHERE idrapport = [*IDRAPPORT*]) O
CROSS JOIN (SELECT DISTINCT idmc FROM "prj[*IDPROJET*]".rapport_mc WHERE idrapport = [*IDRAPPORT*]) M
WHERE R.id = [*IDRAPPORT*] ORDER BY M.idmc, O.idor
