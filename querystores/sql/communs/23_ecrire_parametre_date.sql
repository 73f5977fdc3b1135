-- NOM texte, IDP entier, IDA entier, IDR entier, DATE date
INSERT INTO commun.parametredate (nom, idp, ida, idr, dateh) VALUES ([*NOM*], [*IDP*], [*IDA*], [*IDR*], [*DATE*])
ON CONFLICT (nom, idp, ida, idr) DO UPDATE SET dateh = excluded.dateh
