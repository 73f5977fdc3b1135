-- IDPROJET entier, url textes
INSERT INTO "prj[*IDPROJET*]".url (nomdomaine, propr)
SELECT nomdomaine, false FROM (
  SELECT commun.chiffre(url, [*CLE*]) AS nomdomaine, min(ordre) AS ordre
  FROM unnest([*url*]) WITH ORDINALITY AS s (url, ordre) GROUP BY 1) S
WHERE NOT EXISTS (SELECT FROM "prj[*IDPROJET*]".url U WHERE U.nomdomaine = S.nomdomaine) ORDER BY ordre
