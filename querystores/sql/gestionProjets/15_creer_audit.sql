-- IPD entier, IDA entier, URL texte
INSERT INTO "cr[*IPD*]-[*IDA*]".profil_info (url) VALUES ([*URL*])
