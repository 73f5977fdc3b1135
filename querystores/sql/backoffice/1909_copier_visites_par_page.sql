-- IDP entier
COPY "prj[*IDP*]".analytics_valurl (idrecupana, urlana, nbvisits, nbtransactionrevenue, nbgoalcompletionsall)
FROM STDIN
