-- IDPROJ entier, IDPROFIL entier, IDGMC entier, IDGURL entier, GROUPES texte, NOM texte, IDOR entier -> idrapport, idurl, score, valable
-- From the sums that sommer_scores has stored. A report that has none, or old ones, has one row that isn't "valable".
SELECT R.id AS idrapport, S.idurl, sum(S.score) AS score, C.idrapport IS NOT NULL AS valable
FROM "prj[*IDPROJ*]".rapports R
LEFT JOIN commun.parametredate D ON D.nom = [*NOM*] AND D.idp = [*IDPROJ*] AND D.ida = R.idprofil AND D.idr = R.id
LEFT JOIN "prj[*IDPROJ*]".cache_scores C ON C.idrapport = R.id AND C.idgmc = [*IDGMC*] AND C.idgurl = [*IDGURL*]
  AND C.groupes = [*GROUPES*] AND C.note IS NOT DISTINCT FROM D.dateh
LEFT JOIN LATERAL unnest(C.idor, C.idurl, C.score) AS S (idor, idurl, score) ON [*IDOR*] IN (-1, S.idor)
WHERE R.idprofil = [*IDPROFIL*] AND R.etat = 'F'
GROUP BY 1, 2, 4 ORDER BY 1, 2
