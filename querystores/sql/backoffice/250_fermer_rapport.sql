-- IDPROJET entier, IDRAPPORT entier, REPRISE date
UPDATE "prj[*IDPROJET*]".rapports SET etat = 'F', date = coalesce([*REPRISE*], date) WHERE id = [*IDRAPPORT*]
