-- IDP entier
COPY "prj[*IDP*]".analytics_valurlormc (idrecupana, urlana, idorana, idmcana, nbvisits)
FROM STDIN
