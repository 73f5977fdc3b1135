-- PRJ entier, SOUSSQL brut {SELECT id FROM "prj[*PRJ*]".rapports}
WITH r1 AS (DELETE FROM "prj[*PRJ*]".res_lead WHERE idrapport NOT IN ([*SOUSSQL*])),
  r2 AS (DELETE FROM "prj[*PRJ*]".res_leadtmp WHERE idrapport NOT IN ([*SOUSSQL*])),
  r3 AS (DELETE FROM "prj[*PRJ*]".anac_groupe WHERE idrapport NOT IN ([*SOUSSQL*])),
  r4 AS (DELETE FROM "prj[*PRJ*]".anac_pages WHERE idrapport NOT IN ([*SOUSSQL*])),
  r5 AS (DELETE FROM "prj[*PRJ*]".res_pres WHERE idrapport NOT IN ([*SOUSSQL*]))
DELETE FROM "prj[*PRJ*]".res_prestmp WHERE idrapport NOT IN ([*SOUSSQL*])
