-- TABLES brut {commun.projet}
-- Neither statement takes the snapshot: the next one does, when no table can be emptied any more.
SET TRANSACTION ISOLATION LEVEL REPEATABLE READ, READ ONLY;
SET LOCAL lock_timeout = '500ms';
LOCK TABLE [*TABLES*] IN ACCESS SHARE MODE
