-- ID entier, IDOR entiers
INSERT INTO commun.orliste_detail (id, idor) SELECT DISTINCT [*ID*], unnest([*IDOR*])
