-- IDOR entier, IDPROJ entier, IDPROFIL entier, IDGMC entier, IDGURL entier -> idrapport, idurl, score
-- From the sums that sommer_scores has stored.
SELECT C.idrapport, S.idurl, sum(S.score) AS score
FROM "prj[*IDPROJ*]".cache_scores C
JOIN "prj[*IDPROJ*]".rapports R ON R.id = C.idrapport AND R.idprofil = [*IDPROFIL*] AND R.etat = 'F'
CROSS JOIN unnest(C.idor, C.idurl, C.score) AS S (idor, idurl, score)
WHERE C.idgmc = [*IDGMC*] AND C.idgurl = [*IDGURL*] AND [*IDOR*] IN (-1, S.idor)
GROUP BY 1, 2 ORDER BY 1, 2
