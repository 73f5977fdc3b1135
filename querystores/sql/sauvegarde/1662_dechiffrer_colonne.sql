-- SCHEMA texte {commun}, TABLE texte {projet}, COLONNE texte {nom} -> nb
SELECT count(commun.clair("[*COLONNE*]", [*CLE*])) AS nb FROM "[*SCHEMA*]"."[*TABLE*]"
