-- IDP entier -> id
-- Whoever deletes the project waits for the end of this transaction.
SELECT id FROM commun.projet WHERE id = [*IDP*] FOR KEY SHARE
