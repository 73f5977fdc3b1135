-- IDOR entier -> fragment {SELECT 1 FROM "prj-10".res_pos P WHERE true ...}
AND P.idor = [*IDOR*]
