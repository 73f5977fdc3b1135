-- NOW date
-- Runs that collect again, once it is settled what is due: a worker that stores something before would pass for one that
-- has never stopped.
UPDATE commun.tache T SET arret = NULL, recolte = false
WHERE recolte AND pause = 'N' AND NOT EXISTS (
  SELECT FROM commun.filecomplete F WHERE (F.idprojet, F.idprofil) = (T.idpr, T.idpro) AND F.date <= [*NOW*])
