-- IPD entier, IDA entier
DELETE FROM "cr[*IPD*]-[*IDA*]".profil_groupesurl
