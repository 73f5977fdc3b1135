-- IDPROJ entier, IDPROFIL entier, IDGMC entier, IDGURL entier, GROUPES texte, NOM texte -> id
SELECT R.id FROM "prj[*IDPROJ*]".rapports R
LEFT JOIN commun.parametredate D ON D.nom = [*NOM*] AND D.idp = [*IDPROJ*] AND D.ida = R.idprofil AND D.idr = R.id
LEFT JOIN "prj[*IDPROJ*]".cache_scores C ON C.idrapport = R.id AND C.idgmc = [*IDGMC*] AND C.idgurl = [*IDGURL*]
WHERE R.idprofil = [*IDPROFIL*] AND R.etat = 'F'
  AND (C.idrapport IS NULL OR C.groupes <> [*GROUPES*] OR C.note IS DISTINCT FROM D.dateh)
ORDER BY R.id
