-- IDPROJ entier, IDANA entier, COND brut {AND true} -> pr, nb
SELECT coalesce(P.pr, -2) AS pr, count(*) AS nb FROM "cr[*IDPROJ*]-[*IDANA*]".page P
WHERE P.etat BETWEEN 200 AND 299 [*COND*] GROUP BY 1
