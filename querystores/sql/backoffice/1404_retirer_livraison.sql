-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier, FAITE booleen
DELETE FROM commun.livraison
WHERE idprojet = [*IDPROJET*] AND idprofil = [*IDPROFIL*] AND (idrapport = [*IDRAPPORT*] OR ([*FAITE*] AND prochain IS NULL))
