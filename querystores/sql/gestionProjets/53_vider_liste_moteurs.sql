-- ID entier
DELETE FROM commun.orliste_detail WHERE id = [*ID*]
