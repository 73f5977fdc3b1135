-- IDP entier, IDA entier, ETAP texte
UPDATE commun.tache SET etape = coalesce(nullif([*ETAP*], ''), 'ENCRS') WHERE idpr = [*IDP*] AND idpro = [*IDA*]
