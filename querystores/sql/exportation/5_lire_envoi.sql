-- IDPRJ entier, ID entier -> envoimail, idpexportation, iduexportation, mailaD, mailcciD, maildeD, mailobjetD, mailmsgD, programmation
SELECT coalesce(envoimail, false) AS envoimail, coalesce(idpexportation, -1) AS idpexportation,
       coalesce(iduexportation, -1) AS iduexportation, maila AS mailaD, mailcci AS mailcciD, mailde AS maildeD,
       mailobjet AS mailobjetD, mailmsg AS mailmsgD, programmation
FROM "prj[*IDPRJ*]".profils WHERE id = [*ID*]
