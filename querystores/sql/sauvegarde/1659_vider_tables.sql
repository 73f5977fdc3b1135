-- TABLES brut {commun.projet}
TRUNCATE [*TABLES*]
