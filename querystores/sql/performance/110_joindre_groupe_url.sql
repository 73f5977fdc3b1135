-- -> fragment {WITH pages AS (SELECT ''::text AS urldet) SELECT 1 FROM "prj-10".res_pos P ...}
JOIN pages U ON U.urldet = P.urldet
