-- IDP entier, AVANT texte, APRES texte
-- Other projects may still have the former spelling, so its Analytics view stays there too.
INSERT INTO commun.ga_rapprochement (url, chaineid)
SELECT commun.chiffre([*APRES*], [*CLE*]), chaineid FROM commun.ga_rapprochement
WHERE url = commun.chiffre([*AVANT*], [*CLE*]) ON CONFLICT DO NOTHING;
UPDATE "prj[*IDP*]".url SET nomdomaine = commun.chiffre([*APRES*], [*CLE*])
WHERE nomdomaine = commun.chiffre([*AVANT*], [*CLE*])
