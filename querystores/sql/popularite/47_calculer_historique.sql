-- IDPROJ entier, IDRAP entier, IDPREC entier
-- New links are the gained ones, where the report before covered the site.
INSERT INTO "prj[*IDPROJ*]".cache_syntbl (idrapport, idurl, totalliens, totalsites, totallinkjuice, nouveausite)
SELECT T.idr, T.ids, CASE T.nbliens WHEN 0 THEN -1 ELSE T.nbliens END,
       CASE T.nbliens WHEN 0 THEN -1 ELSE T.nbsitesliants END, CASE T.nbliens WHEN 0 THEN -1 ELSE T.linkjuice END,
       CASE WHEN T.nbliens > 0 AND T.ids IN (
         SELECT idurl FROM "prj[*IDPROJ*]".rapport_url WHERE idrapport = [*IDPREC*]) THEN G.nbliens ELSE -1 END
FROM "prj[*IDPROJ*]".res_notosynthese T
JOIN "prj[*IDPROJ*]".res_notosynthese G ON G.idr = T.idr AND G.ids = T.ids AND G.typeval = 'G'
WHERE T.idr = [*IDRAP*] AND T.typeval = 'T'
