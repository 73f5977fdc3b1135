-- SCORE entiers, ID entiers
UPDATE commun.orlisting O SET score = V.score FROM unnest([*ID*], [*SCORE*]) AS V (id, score) WHERE O.id = V.id
