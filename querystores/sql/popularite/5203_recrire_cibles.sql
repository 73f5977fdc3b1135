-- IDPROJ entier, IDRAP entier, IDPREC entier, AVANT textes, APRES textes
UPDATE "prj[*IDPROJ*]".res_notoanapd L SET urldestdet = T.apres FROM unnest([*AVANT*], [*APRES*]) AS T (avant, apres)
WHERE L.idr IN ([*IDRAP*], [*IDPREC*]) AND L.urldestdet = T.avant
