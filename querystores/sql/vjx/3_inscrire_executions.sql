-- IDP entier, IDA entier, DATE textes
INSERT INTO commun.filecomplete (idprojet, idprofil, date, type, encours, nbreq, vjxactif)
SELECT [*IDP*], P.id, d::timestamp, P.typ::text, false, P.motscles * P.ors, coalesce(P.vjxactif, false)
FROM "prj[*IDP*]".profils P, unnest([*DATE*]) AS d WHERE P.id = [*IDA*]
