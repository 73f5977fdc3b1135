-- IDPROJ entier, GROUPE brut {L.ids}, FILTRE texte -> fragment {SELECT 1 FROM "prj[*IDPROJ*]".res_notoanapd L WHERE ...}
([*GROUPE*])::text = [*FILTRE*]
