-- IDPROJ entier, IDGURL entier -> fragment {SELECT 1 FROM "prj-10".res_pos P ...}
JOIN (SELECT commun.adressecomparee(regle) AS regle, typeregle FROM "prj[*IDPROJ*]".groupeurl_detail
      WHERE idgroupe = [*IDGURL*] OFFSET 0) U ON commun.regleurl(commun.adressecomparee(P.urldet), U.regle, U.typeregle)
