--
-- The date comes as seconds since 1970.
COPY (SELECT date_part('epoch', date), page, idor, cod FROM commun.logreq ORDER BY date) TO STDOUT (DELIMITER ';', NULL '')
