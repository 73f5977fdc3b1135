-- IDPROJET entier, IDPROFIL entier, DATE date
-- Dates are read by whole seconds. With those before it: one run makes up for all that were missed.
DELETE FROM commun.filecomplete
WHERE idprojet = [*IDPROJET*] AND idprofil = [*IDPROFIL*] AND date < [*DATE*]::timestamp + interval '1 second'
