-- IDPRJ entier, ID entier, ENVM booleen, IDP entier, IDU entier, A texte, CCI texte, DE texte, OBJ texte, MSG texte
UPDATE "prj[*IDPRJ*]".profils SET envoimail = [*ENVM*], idpexportation = [*IDP*], iduexportation = [*IDU*],
  maila = [*A*], mailcci = [*CCI*], mailde = [*DE*], mailobjet = [*OBJ*], mailmsg = [*MSG*] WHERE id = [*ID*]
