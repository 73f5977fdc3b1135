-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier, MESSAGEID texte, SERVIS textes
UPDATE commun.livraison SET messageid = [*MESSAGEID*], servis = [*SERVIS*]
WHERE idprojet = [*IDPROJET*] AND idprofil = [*IDPROFIL*] AND idrapport = [*IDRAPPORT*]
