-- IDMC entier, IDURL entier -> fragment {SELECT 1 FROM "prj-10".res_pos P WHERE true ...}
AND ([*IDMC*] = -1 OR P.idmc = [*IDMC*]) AND ([*IDURL*] = -1 OR P.idurl = [*IDURL*])
