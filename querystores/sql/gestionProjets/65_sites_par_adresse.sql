-- IDPROJET entier, url textes -> ordre, id
SELECT S.ordre, min(U.id) AS id FROM unnest([*url*]) WITH ORDINALITY AS S (url, ordre)
JOIN "prj[*IDPROJET*]".url U ON U.nomdomaine = commun.chiffre(S.url, [*CLE*]) GROUP BY 1 ORDER BY 1
