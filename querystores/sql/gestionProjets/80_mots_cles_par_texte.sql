-- IDP entier, MC textes -> ordre, id
SELECT S.ordre, min(M.id) AS id FROM unnest([*MC*]) WITH ORDINALITY AS S (mc, ordre)
JOIN "prj[*IDP*]".mc M ON M.mc = commun.chiffre(S.mc, [*CLE*]) GROUP BY 1 ORDER BY 1
