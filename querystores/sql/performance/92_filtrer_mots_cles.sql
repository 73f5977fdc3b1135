-- IDOR entier, IDURL entier -> fragment {SELECT 1 FROM "prj-10".res_pos P WHERE true ...}
AND ([*IDOR*] = -1 OR P.idor = [*IDOR*]) AND ([*IDURL*] = -1 OR P.idurl = [*IDURL*])
