-- IDP entier, IDA entier, NOW date -> programmation, prochain, due
-- Due: its date has come, and it waits in the queue. One from before the last run was planned by a clock that was behind.
SELECT P.programmation, P.prochain, coalesce(
  P.prochain <= [*NOW*]
  AND (P.dernier IS NULL OR P.dernier > [*NOW*] OR P.prochain > P.dernier - interval '1 day')
  AND EXISTS (SELECT FROM commun.filecomplete F WHERE F.idprojet = [*IDP*] AND F.idprofil = P.id AND F.date <= [*NOW*]),
  false) AS due
FROM "prj[*IDP*]".profils P WHERE P.id = [*IDA*] FOR UPDATE OF P
