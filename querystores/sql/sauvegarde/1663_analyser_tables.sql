-- TABLES brut {commun.projet}
ANALYZE [*TABLES*]
