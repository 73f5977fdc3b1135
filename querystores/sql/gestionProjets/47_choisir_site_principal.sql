-- IDPRJ entier, IDPROP entier
UPDATE "prj[*IDPRJ*]".url SET propr = (id = [*IDPROP*]) WHERE [*IDPROP*] <> -1
