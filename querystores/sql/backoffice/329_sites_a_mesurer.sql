-- -> url, chaineid, refresh_token
-- Of several accounts that see a view the newest serves: it may have been added in place of a revoked one.
SELECT DISTINCT ON (R.url) commun.clair(R.url, [*CLE*]) AS url, commun.clair(R.chaineid, [*CLE*]) AS chaineid,
       commun.clair(G.refresh_token, [*CLE*]) AS refresh_token
FROM commun.ga_rapprochement R JOIN commun.ga_vue V ON V.chaineid = R.chaineid
JOIN commun.ga_propriete P ON P.idcs = V.idcs JOIN commun.ga_compteana A ON A.idgga = P.idgga
JOIN commun.ga_compte G ON G.idgg = A.idgg
ORDER BY R.url, G.idgg DESC
