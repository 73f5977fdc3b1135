-- PRJ entier, SOUSSQL brut {SELECT id FROM "prj[*PRJ*]".rapports}
WITH r1 AS (DELETE FROM "prj[*PRJ*]".res_pos WHERE idrapport NOT IN ([*SOUSSQL*])),
  r2 AS (DELETE FROM "prj[*PRJ*]".cache_meilpos WHERE idrapport NOT IN ([*SOUSSQL*])),
  r3 AS (DELETE FROM "prj[*PRJ*]".cache_scores WHERE idrapport NOT IN ([*SOUSSQL*]))
DELETE FROM "prj[*PRJ*]".cache_meilposprec WHERE idrapport NOT IN ([*SOUSSQL*])
