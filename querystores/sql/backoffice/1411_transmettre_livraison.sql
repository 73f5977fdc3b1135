-- IDPROJET entier, IDPROFIL entier
-- The run that goes on is delivered like the due one that it stands for.
UPDATE commun.tache T SET envoismail = true
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*] AND NOT envoismail AND NOT suivie
  AND EXISTS (SELECT FROM "prj[*IDPROJET*]".profils P WHERE P.id = T.idpro AND P.envoimail)
