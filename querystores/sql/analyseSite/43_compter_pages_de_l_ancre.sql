-- IDPROJ entier, IDANA entier, ANCRE texte, TYPE brut {idd}, MOTIF texte, LIMIT entier, OFFS entier -> nb
SELECT count(DISTINCT P.idp) AS nb
FROM "cr[*IDPROJ*]-[*IDANA*]".link L JOIN "cr[*IDPROJ*]-[*IDANA*]".page P ON P.idp = L.[*TYPE*]
WHERE L.texte = [*ANCRE*] AND P.url ~ [*MOTIF*]
