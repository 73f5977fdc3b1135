-- IDPANEL entier -> idor
SELECT idor FROM commun.orliste_detail WHERE id = [*IDPANEL*] ORDER BY 1
