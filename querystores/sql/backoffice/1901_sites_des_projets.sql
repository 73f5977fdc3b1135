-- PROJETS brut {} -> projet, id, nomdomaineD, actif
SELECT S.projet, S.id, commun.clair(S.nomdomaine, [*CLE*]) AS nomdomaineD, P.etat = 0 AS actif
FROM ((SELECT 0 AS projet, 0 AS id, NULL::text AS nomdomaine WHERE false) [*PROJETS*]) S
JOIN commun.projet P ON P.id = S.projet ORDER BY 1, 2
