-- IDPROJET entier, TYPES textes, ACTIF booleen
UPDATE "prj[*IDPROJET*]".profils SET vjxactif = [*ACTIF*] WHERE typ::text = ANY ([*TYPES*]);
UPDATE commun.filecomplete SET vjxactif = [*ACTIF*] WHERE idprojet = [*IDPROJET*] AND type = ANY ([*TYPES*])
