-- Links to "/fr/" or "/index.php" lead to the home page now (motifAccueil), in stored reports too. Only their share of
-- deep links changes: worked out anew, old reports would take over every rule that came after them.
SET LOCAL search_path = "prj[*NUMPRJ*]", pg_catalog;

WITH sites AS MATERIALIZED (
  SELECT id, length(regexp_replace(rtrim(commun.clair(nomdomaine, [*CLE*]), '/ '), '^(\w+://)?[^/]*', '')) AS dossier FROM url),
accueils AS MATERIALIZED (
  SELECT idr, idsdest, gagner, perdu FROM res_notoanapd JOIN sites ON id = idsdest
  WHERE substr(regexp_replace(urldestdet, '^\w+://[^/?#]*', ''), dossier + 1)
    ~ '^/([a-zA-Z]{2}([-_][a-zA-Z]{2})?(/index\.\w+)?|index\.\w+)/?(\?((utm_\w+|fbclid|gclid|msclkid|srsltid)=[^&]*&?)+)?$'),
liens AS (
  SELECT CASE typeval WHEN 'P' THEN suivant ELSE idr END AS idr, idsdest AS ids, typeval, count(*) AS nb
  FROM accueils CROSS JOIN (VALUES ('T'), ('G'), ('P')) M (typeval)
  JOIN (SELECT id, lead(id) OVER (PARTITION BY idprofil ORDER BY id) AS suivant FROM rapports WHERE etat = 'F') R ON id = idr
  WHERE CASE typeval WHEN 'G' THEN gagner WHEN 'P' THEN perdu ELSE true END GROUP BY 1, 2, 3)
UPDATE res_notosynthese S SET tauxliensprofonds = 100.0 * greatest(round(tauxliensprofonds * nbliens / 100.0) - nb, 0) / nbliens
FROM liens L WHERE (S.idr, S.ids, S.typeval) = (L.idr, L.ids, L.typeval) AND nbliens > 0;
