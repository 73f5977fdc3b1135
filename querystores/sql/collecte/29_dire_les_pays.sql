-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier
-- Where the relay is to ask the engines from. It may come, or the credits be turned on, in mid-run.
UPDATE "prj[*IDPROJET*]".reqlisting R SET pays = P.pays FROM "prj[*IDPROJET*]".profil_or P
WHERE R.idr = [*IDRAPPORT*] AND R.etat <> 'FI' AND R.pays IS NULL
  AND P.idprofil = [*IDPROFIL*] AND P.idor = R.idor AND P.pays IS NOT NULL
