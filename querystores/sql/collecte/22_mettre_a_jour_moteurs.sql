-- IDS entiers, NOMS textes, PAYS entiers, LANGUES entiers, TYPES entiers, POSITIONS entiers, BACKLINKS entiers, INDEXATION entiers
-- The score is the user's. An engine that left the file stays, for its old reports, but can't be chosen.
UPDATE commun.orlisting SET actifposit = false, actifnoto = false, actifpres = false
WHERE id <> ALL ([*IDS*]) AND (actifposit OR actifnoto OR actifpres);
INSERT INTO commun.orlisting AS O (id, nom, pays, langue, typeor, actifposit, actifnoto, actifpres)
SELECT i, n, p, l, t, a = 1, b = 1, c = 1
FROM unnest([*IDS*], [*NOMS*], [*PAYS*], [*LANGUES*], [*TYPES*], [*POSITIONS*], [*BACKLINKS*], [*INDEXATION*])
  AS T (i, n, p, l, t, a, b, c)
ON CONFLICT (id) DO UPDATE SET nom = EXCLUDED.nom, pays = EXCLUDED.pays, langue = EXCLUDED.langue,
  typeor = EXCLUDED.typeor, actifposit = EXCLUDED.actifposit, actifnoto = EXCLUDED.actifnoto,
  actifpres = EXCLUDED.actifpres
WHERE (O.nom, O.pays, O.langue, O.typeor, O.actifposit, O.actifnoto, O.actifpres) IS DISTINCT FROM
  (EXCLUDED.nom, EXCLUDED.pays, EXCLUDED.langue, EXCLUDED.typeor, EXCLUDED.actifposit, EXCLUDED.actifnoto, EXCLUDED.actifpres)
