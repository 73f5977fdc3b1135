-- IDOR entier, IDMC entier -> fragment {SELECT 1 FROM "prj-10".res_pos P WHERE true ...}
AND ([*IDOR*] = -1 OR P.idor = [*IDOR*]) AND ([*IDMC*] = -1 OR P.idmc = [*IDMC*])
