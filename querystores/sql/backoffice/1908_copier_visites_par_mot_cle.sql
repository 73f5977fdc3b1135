-- IDP entier
COPY "prj[*IDP*]".analytics_valormc (idrecupana, idorana, idmcana, nbvisits, nbtransactionrevenue, nbgoalcompletionsall)
FROM STDIN
