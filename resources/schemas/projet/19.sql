-- Scores of a finished report, summed up by engine and site for a choice of groups: summing takes as long as the whole
-- history is large. groupes tells what the groups held, note when the report was scored: others don't hold any more.
SET LOCAL search_path = "prj[*NUMPRJ*]", pg_catalog;

CREATE TABLE cache_scores (
  idrapport integer,
  idgmc integer,
  idgurl integer,
  groupes text,
  note timestamp,
  idor integer[],
  idurl integer[],
  score double precision[],
  PRIMARY KEY (idrapport, idgmc, idgurl)
);

-- Keywords without a group are found by looking for each in all groups.
CREATE INDEX groupemc_detail_mc ON groupemc_detail (idmc, idg);
