-- REPRISE date -> idpr, idpro, idr, type
-- Whose network is missing goes on when it is there, by its worker.
SELECT idpr, idpro, idr, type FROM commun.tache
WHERE etape = 'IN' AND NOT sansreseau AND pause = 'N' AND idpr <> -1 AND derniererr <= [*REPRISE*] ORDER BY derniererr
