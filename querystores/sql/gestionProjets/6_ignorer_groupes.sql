-- IPD entier, IDA entier, IDG entiers
INSERT INTO "cr[*IPD*]-[*IDA*]".profil_groupesurl (idgroupe) SELECT DISTINCT unnest([*IDG*])
