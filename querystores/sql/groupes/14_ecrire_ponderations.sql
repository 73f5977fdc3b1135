-- NUMPRJ entier, score entiers, ID entiers
UPDATE "prj[*NUMPRJ*]".mc M SET score = V.score FROM unnest([*ID*], [*score*]) AS V (id, score) WHERE M.id = V.id
