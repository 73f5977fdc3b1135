-- An audit in the middle of its crawl: every second page is known and not fetched yet.
DELETE FROM "cr[*P*]-[*A*]".link WHERE ids % 2 = 0;
DELETE FROM "cr[*P*]-[*A*]".link_ext WHERE ids % 2 = 0;
DELETE FROM "cr[*P*]-[*A*]".duplicatetitremeta WHERE idp % 2 = 0;
DELETE FROM "cr[*P*]-[*A*]".duplicateh1 WHERE idp % 2 = 0;
DELETE FROM "cr[*P*]-[*A*]".redirect WHERE idpage % 2 = 0;
TRUNCATE "cr[*P*]-[*A*]".mc, "cr[*P*]-[*A*]".occmc, "cr[*P*]-[*A*]".cache_liancre;
UPDATE "cr[*P*]-[*A*]".page SET lr = NULL, prof = NULL, nble = NULL, pr = -2,
  etat = CASE idp % 2 WHEN 0 THEN 0 ELSE etat END, datelue = CASE idp % 2 WHEN 0 THEN NULL ELSE datelue END;
INSERT INTO "prj[*P*]".rapports (id, idprofil, date, etat, prof) VALUES ([*N*], [*A*], [*NOW*], 'E', NULL);
INSERT INTO "cr[*P*]-[*A*]".crawl (idr, etape, prive) VALUES ([*N*], 'AS', false);
UPDATE commun.tache SET idr = [*N*], etape = [*ETAPE*], pause = 'O', datedepart = [*NOW*], fait = 42, total = 100
WHERE idpr = [*P*] AND idpro = [*A*];
