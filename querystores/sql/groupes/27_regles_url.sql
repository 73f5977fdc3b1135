-- NUMPRJ entier -> idgroupe, typeregle, regle, idregle
SELECT idgroupe, typeregle, regle, idregle FROM "prj[*NUMPRJ*]".groupeurl_detail D
WHERE EXISTS (SELECT FROM "prj[*NUMPRJ*]".groupeurl G WHERE G.idgroupe = D.idgroupe) ORDER BY idregle
