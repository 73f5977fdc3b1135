-- IDPRJ entier, IDANA entier, TYPEANA texte, NOMANA texte, VAR entier, DATEANA date, ETATMAIL entier
INSERT INTO commun.dernierrapport (idprojet, idana, typeana, nomana, variation, dateana, etatmail)
VALUES ([*IDPRJ*], [*IDANA*], [*TYPEANA*], commun.chiffre([*NOMANA*], [*CLE*]), [*VAR*], [*DATEANA*], [*ETATMAIL*])
ON CONFLICT (idprojet, idana) DO UPDATE SET idligne = DEFAULT, typeana = EXCLUDED.typeana, nomana = EXCLUDED.nomana,
  variation = EXCLUDED.variation, dateana = EXCLUDED.dateana, etatmail = EXCLUDED.etatmail, lu = false
