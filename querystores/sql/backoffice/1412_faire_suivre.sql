-- IDPROJET entier, IDPROFIL entier
-- Once this run is closed, a due one takes its place. It isn't delivered itself.
UPDATE commun.tache SET suivie = true, envoismail = false WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*]
