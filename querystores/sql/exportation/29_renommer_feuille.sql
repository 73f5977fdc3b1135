-- id entier, txt texte
UPDATE commun.exp_css SET nom = [*txt*] WHERE idcss = [*id*]
