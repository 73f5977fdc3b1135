-- ADS brut {actifposit=true} -> id, nom, pays, langue, typeor
SELECT id, nom, pays, langue, typeor FROM commun.orlisting WHERE ([*ADS*]) ORDER BY nom, id
