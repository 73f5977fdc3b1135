-- IDGG entier
-- Properties and views go with their Analytics account.
DELETE FROM commun.ga_compteana WHERE idgg = [*IDGG*]
