-- IDP entier, IDR entier
UPDATE "prj[*IDP*]".mc M SET score = 1 FROM "prj[*IDP*]".rapport_mc R
WHERE R.idrapport = [*IDR*] AND R.idmc = M.id AND R.nbrzone = 0
