-- 
WITH
  f AS (DELETE FROM commun.filecomplete WHERE idprojet <> -1 AND idprojet NOT IN (SELECT id FROM commun.projet)),
  t AS (DELETE FROM commun.tache WHERE idpr <> -1 AND idpr NOT IN (SELECT id FROM commun.projet)),
  d AS (DELETE FROM commun.dernierrapport WHERE idprojet <> -1 AND idprojet NOT IN (SELECT id FROM commun.projet)),
  e AS (DELETE FROM commun.exp_favori WHERE idp <> -1 AND idp NOT IN (SELECT id FROM commun.projet))
DELETE FROM commun.parametredate WHERE idp <> -1 AND idp NOT IN (SELECT id FROM commun.projet)
