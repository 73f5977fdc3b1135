-- IDPROJ entier
-- Without their dates, the scores are computed again when they are next shown.
DELETE FROM commun.parametredate WHERE nom = 'cachScorePerf' AND idp = [*IDPROJ*]
