-- NOW date, IDPROJ entier
UPDATE commun.projet SET dateouverture = [*NOW*] WHERE id = [*IDPROJ*]
