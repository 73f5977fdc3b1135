-- IDPROJET entier, IDPROFIL entier, IDS entiers, PROFS entiers, LR textes {1.5}, PREMIER entier, DERNIER entier
UPDATE "cr[*IDPROJET*]-[*IDPROFIL*]".page P SET lr = N.lr::real, prof = nullif(N.prof, -1)
FROM unnest([*IDS*], [*PROFS*], [*LR*]) AS N (idp, prof, lr)
WHERE P.idp = N.idp AND P.idp BETWEEN [*PREMIER*] AND [*DERNIER*]
