-- IPD entier, IDA entier, URL texte, NOM texte, RPR booleen, VLS booleen, ANL booleen, SNF booleen, ANI booleen, ANC booleen, IDS texte, NBP entier
INSERT INTO "cr[*IPD*]-[*IDA*]".profil_info (nom, url, releverpr, verifierliensortant, analyselexical, suivrenofollow,
  analysernoindex, analysernoncanonique, idsession, nbpages)
VALUES ([*NOM*], [*URL*], [*RPR*], [*VLS*], [*ANL*], [*SNF*], [*ANI*], [*ANC*], [*IDS*], [*NBP*])
