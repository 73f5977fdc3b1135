-- IDPROJET entier, IDUS entiers, ETAT texte
UPDATE "prj[*IDPROJET*]".reqlisting SET etat = [*ETAT*] WHERE idu = ANY ([*IDUS*]) AND etat IN ('AT', 'EC')
