-- DATEVAR date, VAR entier, ID entier, TYPE texte, IDPRJ entier, NOM texte
UPDATE commun.projet SET datevar = [*DATEVAR*], variation = [*VAR*], idprofilvar = [*ID*], typeprofil = [*TYPE*],
  nomprofilvar = commun.chiffre([*NOM*], [*CLE*]) WHERE id = [*IDPRJ*]
