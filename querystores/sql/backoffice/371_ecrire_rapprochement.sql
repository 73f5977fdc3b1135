-- URL texte, CHAINEID texte
INSERT INTO commun.ga_rapprochement (url, chaineid)
VALUES (commun.chiffre([*URL*], [*CLE*]), commun.chiffre([*CHAINEID*], [*CLE*]))
ON CONFLICT (url) DO UPDATE SET chaineid = excluded.chaineid
