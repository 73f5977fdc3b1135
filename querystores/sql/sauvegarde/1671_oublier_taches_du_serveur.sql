-- 
WITH t AS (DELETE FROM commun.tache WHERE idpr = -1)
DELETE FROM commun.filecomplete WHERE idprojet = -1
