-- TABLE brut {commun.projet}
VACUUM (FULL, ANALYZE) [*TABLE*]
