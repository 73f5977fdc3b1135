-- -> idprojet, idprofil, idrapport, dcrea, prochain, essais, premierechec, messageid, servis, nomD, caduque, depassee
SELECT L.idprojet, L.idprofil, L.idrapport, L.dcrea, L.prochain, L.essais, L.premierechec, L.messageid,
       array_to_string(L.servis, ' ') AS servis, commun.clair(P.nom, [*CLE*]) AS nomD,
       P.id IS NULL OR EXISTS (SELECT FROM commun.parametredate D
                               WHERE D.nom = 'sauv_derniere_restauration' AND D.dateh > L.dcrea) AS caduque,
       EXISTS (SELECT FROM commun.livraison N WHERE (N.idprojet, N.idprofil) = (L.idprojet, L.idprofil)
                                                AND N.idrapport > L.idrapport) AS depassee
FROM commun.livraison L LEFT JOIN commun.projet P ON P.id = L.idprojet
ORDER BY L.dcrea, L.idprojet, L.idrapport
