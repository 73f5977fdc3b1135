-- IDP entier, IDA entier, NOW date -> programmation, prochain, due
-- Due: its date has come, and it waits in the queue. One from before the last run, or before the
-- project, was planned by a clock that was behind.
SELECT P.programmation, P.prochain, coalesce(
  P.prochain <= [*NOW*]
  AND NOT coalesce(P.dernier BETWEEN P.prochain + interval '1 day' AND [*NOW*], false)
  AND NOT coalesce(J.datecreation BETWEEN P.prochain + interval '1 day' AND [*NOW*], false)
  AND EXISTS (SELECT FROM commun.filecomplete F WHERE F.idprojet = [*IDP*] AND F.idprofil = P.id AND F.date <= [*NOW*]),
  false) AS due
FROM "prj[*IDP*]".profils P LEFT JOIN commun.projet J ON J.id = [*IDP*] WHERE P.id = [*IDA*] FOR UPDATE OF P
