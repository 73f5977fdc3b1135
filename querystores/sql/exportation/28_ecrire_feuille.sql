-- id entier, txt texte
UPDATE commun.exp_css SET css = [*txt*] WHERE idcss = [*id*] AND modifiable
