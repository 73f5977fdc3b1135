-- NUMPRJ entier, IDG entier -> typeregle, regle, idregle
SELECT typeregle, regle, idregle FROM "prj[*NUMPRJ*]".groupeurl_detail WHERE idgroupe = [*IDG*] ORDER BY idregle
