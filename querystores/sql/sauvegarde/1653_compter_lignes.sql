-- TABLE brut {commun.projet} -> nb
SELECT count(*) AS nb FROM [*TABLE*]
