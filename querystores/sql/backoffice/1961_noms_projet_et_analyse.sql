-- IDPROJET entier, IDPROFIL entier -> projet, analyse, prochain
SELECT commun.clair(P.nom, [*CLE*]) AS projet, commun.clair(A.nom, [*CLE*]) AS analyse, A.prochain
FROM commun.projet P, "prj[*IDPROJET*]".profils A WHERE P.id = [*IDPROJET*] AND A.id = [*IDPROFIL*]
