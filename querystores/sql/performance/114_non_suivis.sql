-- IDPROJ entier, LISTE brut {url}, RAPPORTS entiers, IDS entiers -> idrapport, id
-- Few reports lack one, so they are told first by how many they have.
SELECT R AS idrapport, E AS id
FROM (SELECT R FROM unnest([*RAPPORTS*]::integer[]) R
      WHERE (SELECT count(*) FROM "prj[*IDPROJ*]".rapport_[*LISTE*] L
             WHERE L.idrapport = R AND L.id[*LISTE*] = ANY ([*IDS*]::integer[])) < cardinality([*IDS*]::integer[])) I
  CROSS JOIN unnest([*IDS*]::integer[]) E
WHERE NOT EXISTS (SELECT FROM "prj[*IDPROJ*]".rapport_[*LISTE*] L WHERE L.idrapport = R AND L.id[*LISTE*] = E)
