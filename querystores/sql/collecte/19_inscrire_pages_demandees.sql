-- DATES textes, PAGES entiers, IDORS entiers, CODS entiers
INSERT INTO commun.logreq (date, page, idor, cod)
SELECT d::timestamp, p, o, c FROM unnest([*DATES*], [*PAGES*], [*IDORS*], [*CODS*]) AS T (d, p, o, c)
