-- INDICE entier, CHAINE texte -> image
SELECT image FROM commun.exp_cssimage WHERE idcss = [*INDICE*] AND nom = [*CHAINE*]
