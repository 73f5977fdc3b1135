-- -> id
SELECT id FROM commun.projet WHERE id > 0 AND to_regclass(format('%I.url', 'prj' || id)) IS NOT NULL
