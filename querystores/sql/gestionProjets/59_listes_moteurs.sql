-- -> id, nom
SELECT id, nom FROM commun.orliste ORDER BY nom, id
