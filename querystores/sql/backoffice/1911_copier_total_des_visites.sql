-- IDP entier
COPY "prj[*IDP*]".analytics_valvisite (idrecupana, nbvisits, nbtransactionrevenue, nbgoalcompletionsall)
FROM STDIN
