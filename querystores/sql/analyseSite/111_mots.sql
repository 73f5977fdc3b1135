-- IDPROJ entier, IDANA entier, IDG entier, TEXTE texte, ORDBY brut {rang}, LIMIT entier, OFFS entier -> idmc, rang, mc, poids, densiteponderee, occurences, densite, nbpage, prcpage
SELECT idmc, rang, mc, poids, densiteponderee, occurences, densite, nbpage, prcpage
FROM "cr[*IDPROJ*]-[*IDANA*]".cache_contenu WHERE idgroup = [*IDG*] AND strpos(replace(lower(mc), 'œ', 'oe'), [*TEXTE*]) > 0
ORDER BY [*ORDBY*], rang LIMIT [*LIMIT*] OFFSET [*OFFS*]
