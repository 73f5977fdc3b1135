-- IDPROJ entier, IDANA entier, ETATS brut {SELECT 1 AS idp, '' AS titre, '' AS meta, '' AS premierH1, 0 AS nbLienCasse, '' AS etatTitre, '' AS etatMeta, '' AS etatH1}
UPDATE "cr[*IDPROJ*]-[*IDANA*]".page P
SET nbfacbloq = E.nbLienCasse + CASE P.etat
  WHEN 200 THEN (E.etatTitre <> 'P')::integer + (E.etatMeta <> 'P')::integer + (E.etatH1 <> 'P')::integer ELSE 0 END
FROM ([*ETATS*]) E WHERE E.idp = P.idp
