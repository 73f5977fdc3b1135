-- URL texte
DELETE FROM commun.ga_rapprochement WHERE url = commun.chiffre([*URL*], [*CLE*])
