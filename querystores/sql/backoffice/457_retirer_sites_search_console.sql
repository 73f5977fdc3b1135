-- ID entier
-- The lock makes two programs that replace the same list take turns.
SELECT 1 FROM commun.gsc_compte WHERE id = [*ID*] FOR UPDATE;
DELETE FROM commun.gsc_site WHERE idcompte = [*ID*]
