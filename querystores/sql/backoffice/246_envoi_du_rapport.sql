-- IDPROJET entier, IDRAPPORT entier -> envoismail, suivie, reprise
-- It has gone on in vain when it has collected nothing since it stood still.
SELECT envoismail, suivie, CASE WHEN arret IS NULL OR recolte OR arret > reprise THEN reprise END AS reprise
FROM commun.tache WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] FOR UPDATE
