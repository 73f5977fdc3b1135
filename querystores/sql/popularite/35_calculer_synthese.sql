-- IDPROJ entier, IDRAP entier, IDPREC entier, SITES entiers, ACCUEILS textes
-- Both tables are told the two reports by name, or all the others would be read too. Equal values are put together
-- before they are counted or looked at: links are many, and count(DISTINCT) sorts them all.
WITH liens AS MATERIALIZED (
  SELECT L.site, L.typeval, L.ids, rtrim(replace(L.urldestdet, 'https://', 'http://'), '/') AS urldestdet, L.ancre,
         commun.linkjuice(P.pr, P.nbl) AS linkjuice
  FROM (SELECT idr, idp, idsdest AS site, 'T' AS typeval, ids, urldestdet, ancre
        FROM "prj[*IDPROJ*]".res_notoanapd WHERE idr = [*IDRAP*]
        UNION ALL
        SELECT idr, idp, idsdest, 'G', ids, urldestdet, ancre
        FROM "prj[*IDPROJ*]".res_notoanapd WHERE idr = [*IDRAP*] AND gagner
        UNION ALL
        SELECT idr, idp, idsdest, 'P', ids, urldestdet, ancre
        FROM "prj[*IDPROJ*]".res_notoanapd WHERE idr = [*IDPREC*] AND perdu) L
  LEFT JOIN "prj[*IDPROJ*]".res_notoanap P ON P.idr IN ([*IDRAP*], [*IDPREC*]) AND P.idr = L.idr AND P.idp = L.idp),
totaux AS (SELECT site, typeval, count(*) AS liens, sum(linkjuice) AS linkjuice FROM liens GROUP BY 1, 2),
liants AS (
  SELECT site, typeval, count(ids) AS liants FROM (SELECT DISTINCT site, typeval, ids FROM liens) D GROUP BY 1, 2),
pages AS (
  SELECT site, typeval, count(profonde) AS pages, sum(liens) FILTER (WHERE profonde) AS profonds
  FROM (SELECT site, typeval, liens, urldestdet !~ accueil AS profonde
        FROM (SELECT site, typeval, urldestdet, count(*) AS liens FROM liens GROUP BY 1, 2, 3) D
        JOIN unnest([*SITES*], [*ACCUEILS*]) AS S (site, accueil) USING (site)
        OFFSET 0) P -- or all addresses would be sorted with their site's pattern
  GROUP BY 1, 2),
ancres AS (
  SELECT site, typeval, count(DISTINCT upper(coalesce(ancre, '')) COLLATE "C") AS ancres
  FROM (SELECT DISTINCT site, typeval, ancre FROM liens) D GROUP BY 1, 2)
INSERT INTO "prj[*IDPROJ*]".res_notosynthese (ids, idr, typeval, nbliens, nbsitesliants, dispersion, nbpagesliees,
                                              tauxliensprofonds, nbancres, diversiteancres, linkjuice)
SELECT site, [*IDRAP*], typeval, coalesce(liens, 0), coalesce(liants, 0), coalesce(100.0 * liants / liens, 0),
       coalesce(pages, 0), coalesce(100.0 * profonds / liens, 0), coalesce(ancres, 0),
       coalesce(100.0 * ancres / liens, 0), coalesce(linkjuice, 0)
FROM unnest([*SITES*]) AS S (site) CROSS JOIN (VALUES ('T'), ('G'), ('P')) AS M (typeval)
LEFT JOIN totaux USING (site, typeval) LEFT JOIN liants USING (site, typeval)
LEFT JOIN pages USING (site, typeval) LEFT JOIN ancres USING (site, typeval)
