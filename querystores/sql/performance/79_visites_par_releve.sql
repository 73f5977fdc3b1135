-- NUMPRJ entier -> id, nbv, nbg, nbt
SELECT idrecupana AS id, nbvisits AS nbv, nbgoalcompletionsall AS nbg, nbtransactionrevenue::double precision AS nbt
FROM "prj[*NUMPRJ*]".analytics_valvisite
