--  -> id, nomD, datecreation, etat
SELECT id, commun.clair(nom, [*CLE*]) AS nomD, datecreation, etat FROM commun.projet
