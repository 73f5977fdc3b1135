-- id entier -> cssD
SELECT css AS cssD FROM commun.exp_css WHERE idcss = [*id*]
