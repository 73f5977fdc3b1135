-- IDPROJET entier, IDUS entiers
SELECT set_config('synchronous_commit', 'off', true);
UPDATE "prj[*IDPROJET*]".reqlisting SET etat = 'AT' WHERE idu = ANY ([*IDUS*]) AND etat = 'EC'
