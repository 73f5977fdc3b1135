-- IPD entier, IDA entier -> idgroupe
SELECT idgroupe FROM "cr[*IPD*]-[*IDA*]".profil_groupesurl ORDER BY 1
