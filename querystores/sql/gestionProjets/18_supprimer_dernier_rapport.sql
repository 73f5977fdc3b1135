-- IDL entier
DELETE FROM commun.dernierrapport WHERE idligne = [*IDL*]
