--  -> temoin
SELECT commun.chiffre('korvel', [*CLE*]) AS temoin
