-- CHAINEID texte -> idcs
SELECT V.idcs FROM commun.ga_rapprochement R JOIN commun.ga_vue V ON V.chaineid = R.chaineid
WHERE R.chaineid = commun.chiffre([*CHAINEID*], [*CLE*]) LIMIT 1
