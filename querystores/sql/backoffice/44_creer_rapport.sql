-- IDPROJET entier, IDPROFIL entier, NOW date, RELAIS booleen -> id
-- For a query credit the relay reads three pages, whatever was chosen before.
INSERT INTO "prj[*IDPROJET*]".rapports (idprofil, date, etat, prof)
SELECT id, [*NOW*], 'E', CASE WHEN vjxactif AND [*RELAIS*] THEN 30 ELSE profondeur END
FROM "prj[*IDPROJET*]".profils WHERE id = [*IDPROFIL*] RETURNING id
