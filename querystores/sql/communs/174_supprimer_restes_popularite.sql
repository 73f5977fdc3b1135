-- PRJ entier, SOUSSQL brut {SELECT id FROM "prj[*PRJ*]".rapports}
WITH r1 AS (DELETE FROM "prj[*PRJ*]".res_noto WHERE idrapport NOT IN ([*SOUSSQL*])),
  r2 AS (DELETE FROM "prj[*PRJ*]".res_nototmp WHERE idrapport NOT IN ([*SOUSSQL*])),
  r3 AS (DELETE FROM "prj[*PRJ*]".res_notoanap WHERE idr NOT IN ([*SOUSSQL*])),
  r4 AS (DELETE FROM "prj[*PRJ*]".res_notoanapd WHERE idr NOT IN ([*SOUSSQL*])),
  r5 AS (DELETE FROM "prj[*PRJ*]".res_notoprsite WHERE idr NOT IN ([*SOUSSQL*])),
  r6 AS (DELETE FROM "prj[*PRJ*]".res_notosynthese WHERE idr NOT IN ([*SOUSSQL*]))
DELETE FROM "prj[*PRJ*]".cache_syntbl WHERE idrapport NOT IN ([*SOUSSQL*])
