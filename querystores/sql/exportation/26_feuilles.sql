-- -> idcss, nomD, modifiable
SELECT idcss, nom AS nomD, modifiable FROM commun.exp_css ORDER BY idcss
