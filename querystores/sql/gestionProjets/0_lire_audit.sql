-- IPD entier, IDA entier -> nomD, urlD, urlsaisie, releverpr, verifierliensortant, analyselexical, suivrenofollow, analysernoindex, analysernoncanonique, idsession, nbpages
SELECT commun.clair(P.nom, [*CLE*]) AS nomD, I.url AS urlD, coalesce(I.urlsaisie, I.url) AS urlsaisie, I.releverpr, I.verifierliensortant, I.analyselexical,
       I.suivrenofollow, I.analysernoindex, I.analysernoncanonique, I.idsession, I.nbpages
FROM "cr[*IPD*]-[*IDA*]".profil_info I JOIN "prj[*IPD*]".profils P ON P.id = [*IDA*]
