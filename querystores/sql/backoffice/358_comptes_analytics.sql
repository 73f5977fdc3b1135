-- -> idgg, idapp, nom, refresh_tokenD, idgga, compte, idcs, propriete, chaineidD, vue, urlD
-- The Google accounts with their whole trees. Views have no id of their own: they come as they were written.
SELECT G.idgg, G.idapp, G.nom, commun.clair(G.refresh_token, [*CLE*]) AS refresh_tokenD, A.idgga, A.nom AS compte,
       P.idcs, P.nom AS propriete, commun.clair(V.chaineid, [*CLE*]) AS chaineidD, V.nom AS vue,
       commun.clair(V.url, [*CLE*]) AS urlD
FROM commun.ga_compte G LEFT JOIN commun.ga_compteana A ON A.idgg = G.idgg
LEFT JOIN commun.ga_propriete P ON P.idgga = A.idgga LEFT JOIN commun.ga_vue V ON V.idcs = P.idcs
ORDER BY G.idgg, A.idgga, P.idcs, V.ctid
