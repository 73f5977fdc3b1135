-- NOM texte, IDG entier
UPDATE commun.orliste SET nom = [*NOM*] WHERE id = [*IDG*]
