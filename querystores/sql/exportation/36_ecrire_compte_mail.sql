-- ho texte, ap texte, re texte, us texte, np texte, io booleen, ps texte
INSERT INTO commun.comptemail (hote, apartirde, repondre, utilisateur, numport, ident_oblig, psd)
VALUES ([*ho*], [*ap*], [*re*], [*us*], [*np*], [*io*], [*ps*])
ON CONFLICT ((true)) DO UPDATE SET hote = excluded.hote, apartirde = excluded.apartirde, repondre = excluded.repondre,
  utilisateur = excluded.utilisateur, numport = excluded.numport, ident_oblig = excluded.ident_oblig, psd = excluded.psd
