-- TABLE brut {commun.projet}, COLONNES brut {id}
COPY [*TABLE*] ([*COLONNES*]) TO STDOUT
