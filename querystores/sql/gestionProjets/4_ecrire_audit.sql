-- IPD entier, IDA entier, NOM texte, RPR booleen, VLS booleen, ANL booleen, SNF booleen, ANI booleen, ANC booleen, IDS texte, NBP entier
UPDATE "cr[*IPD*]-[*IDA*]".profil_info SET nom = [*NOM*], releverpr = [*RPR*], verifierliensortant = [*VLS*],
  analyselexical = [*ANL*], suivrenofollow = [*SNF*], analysernoindex = [*ANI*], analysernoncanonique = [*ANC*],
  idsession = [*IDS*], nbpages = [*NBP*]
