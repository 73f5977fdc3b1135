-- IDP entier, IDA entier -> idgroupe, nomD
-- By the crawl, or by the sitemap.
SELECT G.idgroupe, commun.clair(P.nom, [*CLE*]) AS nomD FROM "prj[*IDP*]".profils P, (
  SELECT idgroupe FROM "cr[*IDP*]-[*IDA*]".profil_groupesurl
  UNION SELECT F.idgroupe FROM "cr[*IDP*]-[*IDA*]".sm_filtregroupes F, "cr[*IDP*]-[*IDA*]".sm_filtre S WHERE S.groupe) G
WHERE P.id = [*IDA*]
