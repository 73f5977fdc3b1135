-- IDP entier, IDA entier -> url
SELECT url FROM "cr[*IDP*]-[*IDA*]".page
