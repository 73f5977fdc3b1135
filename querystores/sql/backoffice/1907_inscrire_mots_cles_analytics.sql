-- IDP entier, MOTS textes -> idmcana
-- The id of each of these distinct texts, in their order; those that have none get one.
WITH M AS MATERIALIZED (
  SELECT mc, rang, connu IS NULL AS nouveau,
         coalesce(connu, nextval('"prj[*IDP*]".analytics_mcana_idmcana_seq')) AS idmcana
  FROM (SELECT T.mc, T.rang, (SELECT min(A.idmcana) FROM "prj[*IDP*]".analytics_mcana A WHERE A.mc = T.mc) AS connu
        FROM unnest([*MOTS*]) WITH ORDINALITY AS T (mc, rang) OFFSET 0) C),
N AS (INSERT INTO "prj[*IDP*]".analytics_mcana (idmcana, mc) SELECT idmcana, mc FROM M WHERE nouveau)
SELECT idmcana FROM M ORDER BY rang
