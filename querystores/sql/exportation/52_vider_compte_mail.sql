--
DELETE FROM commun.comptemail
