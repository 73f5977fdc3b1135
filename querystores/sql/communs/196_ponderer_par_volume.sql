-- IDP entier, IDR entier
-- Keywords that an analysis weighted by hand follows too keep their weights.
UPDATE "prj[*IDP*]".mc M SET score = greatest(R.nbrzone, 1) FROM "prj[*IDP*]".rapport_mc R
WHERE R.idrapport = [*IDR*] AND R.idmc = M.id AND R.nbrzone >= 0 AND M.score IS DISTINCT FROM greatest(R.nbrzone, 1)
  AND M.id NOT IN (SELECT S.idmc FROM "prj[*IDP*]".profil_mc S JOIN "prj[*IDP*]".profils P ON P.id = S.idprofil
                   WHERE P.ponderationmcauto = 2 AND S.idmc IS NOT NULL)
