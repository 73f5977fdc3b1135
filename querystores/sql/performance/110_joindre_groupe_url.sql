-- IDPROJ entier, IDGURL entier -> fragment {SELECT 1 FROM "prj-10".res_pos P ...}
-- Each page is tested once, not in each of its results.
JOIN (SELECT urldet FROM (SELECT urldet, commun.adressecomparee(urldet) AS comparee FROM "prj[*IDPROJ*]".res_pos GROUP BY 1 OFFSET 0) D
      WHERE EXISTS (SELECT FROM (SELECT commun.adressecomparee(regle) AS regle, typeregle
                                 FROM "prj[*IDPROJ*]".groupeurl_detail WHERE idgroupe = [*IDGURL*] OFFSET 0) R
                    WHERE commun.regleurl(D.comparee, R.regle, R.typeregle))) U ON U.urldet = P.urldet
