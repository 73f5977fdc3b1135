-- IDPROJ entier, IDANA entier
-- A crawl begins by emptying this table, and so waits for the end of the transaction.
LOCK TABLE "cr[*IDPROJ*]-[*IDANA*]".page IN ACCESS SHARE MODE
