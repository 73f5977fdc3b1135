-- IDPROJ entier, IDANA entier, CHEMIN texte, CHEMINSANS texte -> repertoir, nb, adresses, idp, etat
-- A "/" in the query of an address makes no directory. idp, etat: of "/contact/" itself, where no other page is below;
-- adresses: with the redirects and errors.
SELECT repertoir, nb, adresses, S.idp, S.etat
FROM (SELECT split_part(reste, '/', 1) || '/' AS repertoir, count(*) AS adresses, count(*) FILTER (WHERE etat < 300) AS nb
      FROM (SELECT etat, split_part(substr(url, length([*CHEMIN*]) + 1), '?', 1) AS reste
            FROM "cr[*IDPROJ*]-[*IDANA*]".page WHERE etat <> 0 AND starts_with(url, [*CHEMIN*])) P
      WHERE strpos(reste, '/') > 0 GROUP BY 1) R
LEFT JOIN LATERAL (SELECT idp, etat FROM "cr[*IDPROJ*]-[*IDANA*]".page
                   WHERE nb <= 1 AND url = [*CHEMIN*] || repertoir AND etat <> 0 LIMIT 1) S ON nb = (S.etat < 300)::integer
ORDER BY nb DESC, repertoir
