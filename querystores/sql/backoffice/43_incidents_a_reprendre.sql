-- REPRISE date -> idpr, idpro, idr, type
SELECT idpr, idpro, idr, type FROM commun.tache
WHERE etape = 'IN' AND pause = 'N' AND idpr <> -1 AND derniererr <= [*REPRISE*] ORDER BY derniererr
