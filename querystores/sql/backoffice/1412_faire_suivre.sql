-- IDPROJET entier, IDPROFIL entier, ENTIERE booleen
-- Once this run is closed, a due one takes its place. It is delivered itself only when it is whole.
UPDATE commun.tache SET suivie = true, envoismail = envoismail AND [*ENTIERE*]
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*]
