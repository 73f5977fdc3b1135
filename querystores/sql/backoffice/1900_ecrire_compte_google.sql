-- IDGG entier, NOM texte, RT texte, IDA entier -> idgg
UPDATE commun.ga_compte SET nom = [*NOM*], refresh_token = commun.chiffre([*RT*], [*CLE*]), idapp = [*IDA*]
WHERE idgg = [*IDGG*] RETURNING idgg
