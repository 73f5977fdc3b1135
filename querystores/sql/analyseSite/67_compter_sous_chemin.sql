-- IDPROJ entier, IDANA entier, CHEMIN texte, CHEMINSANS texte -> total, nb
SELECT count(*) AS total, count(*) FILTER (WHERE starts_with(url, [*CHEMIN*]) OR url = [*CHEMINSANS*]) AS nb
FROM "cr[*IDPROJ*]-[*IDANA*]".page WHERE etat BETWEEN 200 AND 299
