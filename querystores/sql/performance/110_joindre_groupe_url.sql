-- IDPROJ entier, IDGURL entier -> fragment {SELECT 1 FROM "prj-10".res_pos P ...}
JOIN "prj[*IDPROJ*]".groupeurl_detail U ON U.idgroupe = [*IDGURL*] AND commun.regleurl(P.urldet, U.regle, U.typeregle)
