-- IDPROJET entier, IDPROFIL entier, NOW date -> id
INSERT INTO "prj[*IDPROJET*]".rapports (idprofil, date, etat, prof)
SELECT id, [*NOW*], 'E', profondeur FROM "prj[*IDPROJET*]".profils WHERE id = [*IDPROFIL*] RETURNING id
