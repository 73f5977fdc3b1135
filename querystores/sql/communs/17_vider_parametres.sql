--
DELETE FROM commun.parametre
