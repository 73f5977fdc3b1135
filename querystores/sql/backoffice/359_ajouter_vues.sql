-- IDCS entier, CHAINEID textes, NOM textes, URL textes
INSERT INTO commun.ga_vue (idcs, chaineid, nom, url)
SELECT [*IDCS*], commun.chiffre(chaineid, [*CLE*]), nom, commun.chiffre(url, [*CLE*])
FROM unnest([*CHAINEID*], [*NOM*], [*URL*]) AS V (chaineid, nom, url)
