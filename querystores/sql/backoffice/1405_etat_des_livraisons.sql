-- IDPROJET entier, IDPROFIL entier, SINON entier
UPDATE commun.dernierrapport D SET etatmail = coalesce(
  (SELECT min(CASE WHEN essais > 0 THEN 2 ELSE 3 END) FROM commun.livraison
   WHERE idprojet = [*IDPROJET*] AND idprofil = [*IDPROFIL*]), [*SINON*])
WHERE D.idprojet = [*IDPROJET*] AND D.idana = [*IDPROFIL*]
