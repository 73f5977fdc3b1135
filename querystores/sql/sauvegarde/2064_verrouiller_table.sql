-- TABLE brut {commun.projet}
LOCK TABLE [*TABLE*] NOWAIT
