-- IDPROJ entier, IDRAP entier, IDPREC entier
WITH liens AS (
  SELECT ctid AS ligne, CASE idr WHEN [*IDRAP*] THEN gagner ELSE perdu END AS marque,
         [*IDPREC*] <> -1 AND min(idr) OVER egaux = max(idr) OVER egaux AS seul
  FROM "prj[*IDPROJ*]".res_notoanapd WHERE idr IN ([*IDRAP*], [*IDPREC*])
  WINDOW egaux AS (PARTITION BY idp, idsdest, urldestdet COLLATE "C", upper(coalesce(ancre, '')) COLLATE "C"))
UPDATE "prj[*IDPROJ*]".res_notoanapd L
SET gagner = CASE L.idr WHEN [*IDRAP*] THEN M.seul ELSE L.gagner END,
    perdu = CASE L.idr WHEN [*IDRAP*] THEN L.perdu ELSE M.seul END
FROM liens M WHERE L.ctid = M.ligne AND M.seul IS DISTINCT FROM M.marque
