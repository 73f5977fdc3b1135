-- Redirects and errors are no pages any more: the shares of the pages that have a word are worked out anew. Nor is a
-- redirect a click: whatever lies behind one is nearer to the home page.
SET LOCAL search_path = "cr[*IDP*]-[*IDA*]", pg_catalog;

DELETE FROM cache_contenu;

WITH RECURSIVE chemins AS (
  SELECT idp, prof FROM page WHERE prof = 0 AND EXISTS (SELECT FROM page WHERE etat BETWEEN 300 AND 399)
  UNION
  SELECT D.idp, C.prof + (S.etat NOT BETWEEN 300 AND 399)::integer
  FROM chemins C JOIN page S ON S.idp = C.idp JOIN link L ON L.ids = S.idp JOIN page D ON D.idp = L.idd
  WHERE C.prof + (S.etat NOT BETWEEN 300 AND 399)::integer <= D.prof) -- it only gets nearer
UPDATE page P SET prof = N.prof FROM (SELECT idp, min(prof) AS prof FROM chemins GROUP BY idp) N
WHERE N.idp = P.idp AND N.prof < P.prof;
