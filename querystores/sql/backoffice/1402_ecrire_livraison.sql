-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier, PROCHAIN date, ESSAIS entier, PREMIER date, ERREUR texte
UPDATE commun.livraison SET prochain = [*PROCHAIN*], essais = [*ESSAIS*], premierechec = [*PREMIER*], erreur = [*ERREUR*]
WHERE idprojet = [*IDPROJET*] AND idprofil = [*IDPROFIL*] AND idrapport = [*IDRAPPORT*]
