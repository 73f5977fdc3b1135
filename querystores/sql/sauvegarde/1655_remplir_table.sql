-- TABLE brut {commun.projet}, COLONNES brut {id}
COPY [*TABLE*] ([*COLONNES*]) FROM STDIN
