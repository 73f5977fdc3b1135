--
-- Reports that are closed from now on go to nobody, and no due run follows them.
UPDATE commun.tache SET envoismail = false, suivie = false WHERE envoismail OR suivie
