-- IDGG entier
DELETE FROM commun.gsc_compte WHERE id = [*IDGG*]
