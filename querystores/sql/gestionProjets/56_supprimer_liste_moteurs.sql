-- ID entier
DELETE FROM commun.orliste WHERE id = [*ID*]
