-- SCHEMA texte, NOM texte, VALEUR entier
SELECT setval(seqrelid, greatest([*VALEUR*], seqmin), [*VALEUR*] >= seqmin)
FROM pg_sequence WHERE seqrelid = format('%I.%I', [*SCHEMA*], [*NOM*])::regclass
