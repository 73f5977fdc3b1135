-- IPD entier, IDA entier -> filtre
SELECT filtre FROM "cr[*IPD*]-[*IDA*]".profil_urlignorer
