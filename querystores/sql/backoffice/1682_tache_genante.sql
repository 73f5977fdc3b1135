-- TYPE texte -> type
-- One backup or import at a time. A site audit empties its tables at its start, and would wait for a backup's locks.
SELECT type FROM commun.tache WHERE idpr = -1 AND etape = 'ENCRS' AND
  (([*TYPE*] IN ('SVA', 'SVM', 'RST') AND type IN ('SVA', 'SVM', 'RST')) OR ([*TYPE*] = 'AS' AND type IN ('SVA', 'SVM')))
