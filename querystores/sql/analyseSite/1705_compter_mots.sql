-- IDPROJ entier, IDANA entier, IDG entier, TEXTE texte, ORDBY brut {rang}, LIMIT entier, OFFS entier -> nb
SELECT count(*) AS nb FROM "cr[*IDPROJ*]-[*IDANA*]".cache_contenu WHERE idgroup = [*IDG*] AND strpos(replace(lower(mc), 'œ', 'oe'), [*TEXTE*]) > 0
