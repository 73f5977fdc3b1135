--
DELETE FROM commun.logreq
