-- IDP entier, IDA entier, IDR entier
WITH d AS (DELETE FROM "prj[*IDP*]".groupesite_detail
           WHERE idgs IN (SELECT idgs FROM "prj[*IDP*]".groupesite WHERE idprofil = [*IDA*]))
DELETE FROM "prj[*IDP*]".groupesite WHERE idprofil = [*IDA*]
