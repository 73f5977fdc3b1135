-- IDPROJ entier, IDPROFIL entier, IDGMC entier, IDGURL entier, GROUPES texte, NOM texte, RAPPORTS entiers, MOTS entiers, REGLES textes, TYPES entiers, AND_MOTS brut {}, JOIN_GROUPE_URL brut {}
-- Report by report, so that the results of each fit into memory. The planner can't know how many pages a group holds,
-- and only hashing stands every number. The sums and the date of the scores are of one moment.
SELECT set_config(nom, 'off', true) FROM unnest('{enable_nestloop,enable_mergejoin,enable_sort,jit}'::text[]) AS nom;
WITH pages AS MATERIALIZED (
  SELECT unnest(ARRAY(
    SELECT urldet FROM (SELECT urldet, commun.adressecomparee(urldet) AS comparee FROM "prj[*IDPROJ*]".res_pos
                        WHERE idrapport = ANY ([*RAPPORTS*]::integer[]) GROUP BY 1 OFFSET 0) D
    WHERE EXISTS (SELECT FROM unnest([*REGLES*], [*TYPES*]::integer[]) AS R (regle, typ)
                  WHERE commun.regleurl(D.comparee, R.regle, R.typ)))) AS urldet)
INSERT INTO "prj[*IDPROJ*]".cache_scores (idrapport, idgmc, idgurl, groupes, note, idor, idurl, score)
SELECT R.id, [*IDGMC*], [*IDGURL*], [*GROUPES*], D.dateh, S.idor, S.idurl, S.score
FROM "prj[*IDPROJ*]".rapports R
LEFT JOIN commun.parametredate D ON D.nom = [*NOM*] AND D.idp = [*IDPROJ*] AND D.ida = R.idprofil AND D.idr = R.id
CROSS JOIN LATERAL (
  SELECT array_agg(idor) AS idor, array_agg(idurl) AS idurl, array_agg(score) AS score FROM (
    SELECT idor, idurl, sum(score) AS score FROM (
      SELECT P.idor, P.idurl, max(P.score) AS score FROM "prj[*IDPROJ*]".res_pos P [*JOIN_GROUPE_URL*]
      WHERE P.idrapport = R.id [*AND_MOTS*] GROUP BY P.idurl, P.idor, P.idmc) Q
    GROUP BY 1, 2) T) S
WHERE R.id = ANY ([*RAPPORTS*]::integer[]) ORDER BY R.id
ON CONFLICT (idrapport, idgmc, idgurl) DO UPDATE
SET groupes = excluded.groupes, note = excluded.note, idor = excluded.idor, idurl = excluded.idurl, score = excluded.score;
SELECT set_config(nom, 'on', true) FROM unnest('{enable_nestloop,enable_mergejoin,enable_sort}'::text[]) AS nom
