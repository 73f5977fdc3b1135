-- AND_IDOR brut {}, JOIN_GROUPE_MC brut {}, AND_GROUP_MC_IS_NULL brut {}, JOIN_GROUPE_URL brut {}, IDOR entier, IDPROJ entier, IDPROFIL entier, IDGMC entier, IDGURL entier -> id
-- The reports of which all these requests have failed.
SELECT R.id FROM "prj[*IDPROJ*]".rapports R
WHERE R.idprofil = [*IDPROFIL*] AND R.etat = 'F'
  AND EXISTS (SELECT FROM "prj[*IDPROJ*]".reqlisting P [*JOIN_GROUPE_MC*] WHERE P.idr = R.id [*AND_IDOR*] [*AND_GROUP_MC_IS_NULL*])
  AND NOT EXISTS (SELECT FROM "prj[*IDPROJ*]".reqlisting P [*JOIN_GROUPE_MC*]
                  WHERE P.idr = R.id AND P.etat = 'FI' [*AND_IDOR*] [*AND_GROUP_MC_IS_NULL*])
