-- IDRECUP entier -> fragment {SELECT 1 FROM "prj-10".analytics_valormc V WHERE false ...}
OR V.idrecupana=[*IDRECUP*]
