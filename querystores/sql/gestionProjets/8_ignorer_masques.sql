-- IPD entier, IDA entier, FILTRE textes
INSERT INTO "cr[*IPD*]-[*IDA*]".profil_urlignorer (filtre) SELECT unnest([*FILTRE*])
