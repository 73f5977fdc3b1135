-- ID entier, URL textes
INSERT INTO commun.gsc_site (idcompte, url)
SELECT C.id, S.url FROM commun.gsc_compte C, unnest([*URL*]) AS S (url) WHERE C.id = [*ID*]
