-- IDGG entier
DELETE FROM commun.ga_compte WHERE idgg = [*IDGG*]
