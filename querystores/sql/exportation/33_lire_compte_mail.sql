-- -> hoteD, apartirdeD, repondreD, utilisateurD, ident_oblig, numPortD, psdD
SELECT hote AS hoteD, apartirde AS apartirdeD, repondre AS repondreD, utilisateur AS utilisateurD, ident_oblig,
       numport AS numPortD, psd AS psdD
FROM commun.comptemail
