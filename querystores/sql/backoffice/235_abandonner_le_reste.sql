-- IDPROJET entier, IDRAPPORT entier
-- Given up and not done, or screens would take it for "not found".
UPDATE "prj[*IDPROJET*]".reqlisting SET etat = 'ER' WHERE idr = [*IDRAPPORT*] AND etat IN ('AT', 'EC');
UPDATE "prj[*IDPROJET*]".res_notoanap SET et = CASE WHEN et = 'N' THEN 'E' ELSE et END, pr = CASE WHEN pr = -2 THEN -1 ELSE pr END
WHERE idr = [*IDRAPPORT*] AND (et = 'N' OR pr = -2);
UPDATE "prj[*IDPROJET*]".res_notoprsite SET pr = -1 WHERE idr = [*IDRAPPORT*] AND pr = -2
