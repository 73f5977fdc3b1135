-- IDPROJ entier, IDRAP entier, IDURL entier, GROUPE brut {L.ids} -> cle
SELECT DISTINCT ([*GROUPE*])::text AS cle FROM "prj[*IDPROJ*]".res_notoanapd L
WHERE L.idr = [*IDRAP*] AND L.idsdest = [*IDURL*]
