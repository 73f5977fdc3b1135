-- Weights that somebody typed stay: the analyses that follow them count as weighted by hand. The others are 50, or the
-- search volume of a report.
SET LOCAL search_path = "prj[*NUMPRJ*]", pg_catalog;

UPDATE profils P SET ponderationmcauto = 2
WHERE coalesce(ponderationmcauto, 0) = 0 AND EXISTS (
  SELECT FROM profil_mc S JOIN mc M ON M.id = S.idmc
  WHERE S.idprofil = P.id AND M.score <> 50
    AND NOT EXISTS (SELECT FROM rapport_mc R
                    WHERE R.idmc = M.id AND R.nbrzone >= 0 AND greatest(R.nbrzone, 1) = M.score));
