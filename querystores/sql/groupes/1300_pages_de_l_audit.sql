-- IDP entier, IDA entier -> url
-- Whole addresses, as rules are tested against them: a crawl keeps only the paths.
SELECT I.url || P.url AS url FROM "cr[*IDP*]-[*IDA*]".page P, "cr[*IDP*]-[*IDA*]".profil_info I
