-- DATE date -> nb
SELECT coalesce(sum(nbreq), 0) AS nb FROM commun.filecomplete WHERE vjxactif AND date <= [*DATE*]
