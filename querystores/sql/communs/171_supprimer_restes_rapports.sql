-- PRJ entier, SOUSSQL brut {SELECT id FROM "prj[*PRJ*]".rapports}
WITH r1 AS (DELETE FROM "prj[*PRJ*]".rapport_mc WHERE idrapport NOT IN ([*SOUSSQL*])),
  r2 AS (DELETE FROM "prj[*PRJ*]".rapport_or WHERE idrapport NOT IN ([*SOUSSQL*])),
  r3 AS (DELETE FROM "prj[*PRJ*]".rapport_url WHERE idrapport NOT IN ([*SOUSSQL*])),
  r4 AS (DELETE FROM "prj[*PRJ*]".reqlisting WHERE idr NOT IN ([*SOUSSQL*]))
DELETE FROM "prj[*PRJ*]".reqinfo WHERE idr NOT IN ([*SOUSSQL*])
