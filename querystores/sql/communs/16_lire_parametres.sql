-- -> nom, valeur
SELECT nom, valeur FROM commun.parametre ORDER BY nom
