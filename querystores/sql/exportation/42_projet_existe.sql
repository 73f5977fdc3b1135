-- IDP entier -> id
SELECT id FROM commun.projet WHERE id = [*IDP*] AND to_regclass(format('%I.exp_model', 'prj' || id)) IS NOT NULL
