-- id entier, txt texte, lu texte
UPDATE commun.exp_css SET css = [*txt*] WHERE idcss = [*id*] AND modifiable AND css = coalesce([*lu*], css)
