-- IDPROJ entier, IDANA entier, IDM entier, MOTIF texte, COND brut {AND true}, LIMIT entier, OFFS entier -> nb
SELECT count(*) AS nb
FROM "cr[*IDPROJ*]-[*IDANA*]".occmc O JOIN "cr[*IDPROJ*]-[*IDANA*]".page P USING (idp)
WHERE O.idm = [*IDM*] AND P.etat <> 0 AND P.url ~ [*MOTIF*] [*COND*]
