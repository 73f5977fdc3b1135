-- -> urlD, chaineidD
SELECT commun.clair(url, [*CLE*]) AS urlD, commun.clair(chaineid, [*CLE*]) AS chaineidD
FROM commun.ga_rapprochement ORDER BY 1
