-- IDPROJ entier, IDRAPPORT entier, IDPRECEDENT entier -> meme
-- Whether both reports asked the same keywords of the same engines.
SELECT NOT EXISTS (SELECT FROM "prj[*IDPROJ*]".rapport_mc WHERE idrapport IN ([*IDRAPPORT*], [*IDPRECEDENT*])
                   GROUP BY idmc HAVING min(idrapport) = max(idrapport))
   AND NOT EXISTS (SELECT FROM "prj[*IDPROJ*]".rapport_or WHERE idrapport IN ([*IDRAPPORT*], [*IDPRECEDENT*])
                   GROUP BY idor HAVING min(idrapport) = max(idrapport)) AS meme
