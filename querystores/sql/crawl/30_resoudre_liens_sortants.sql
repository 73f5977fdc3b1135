-- IDPROJET entier, IDPROFIL entier
SET LOCAL search_path = "cr[*IDPROJET*]-[*IDPROFIL*]", pg_catalog;
INSERT INTO pageext (url) SELECT dest FROM tmp_link_ext GROUP BY dest ORDER BY min(ids), dest COLLATE "C";
INSERT INTO link_ext (ids, idd, texte, nb, nof)
SELECT L.ids, E.idp, L.texte, L.nb, L.nof FROM tmp_link_ext L JOIN pageext E ON E.url = L.dest
