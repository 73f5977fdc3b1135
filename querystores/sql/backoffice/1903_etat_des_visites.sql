-- IDP entier, IDSITE entier, DEMANDEE entier, CONNUE entier, VISITES entier -> premier, semaines, connue, visites, moteurs, autres
-- The oldest rank-tracking report; the first days of the site's weeks that a source was asked for, of the oldest that it
-- knows, and of those with visits; the engines of the rank tracking, those of the oldest analysis first, and its other
-- sites.
SELECT (SELECT min(R.date) FROM "prj[*IDP*]".rapports R JOIN "prj[*IDP*]".profils P ON P.id = R.idprofil
        WHERE P.typ = 'POS') AS premier,
       S.semaines, S.connue, S.visites,
       (SELECT string_agg(O.idor::text, ' ' ORDER BY P.id, O.idor) FROM "prj[*IDP*]".profil_or O
        JOIN "prj[*IDP*]".profils P ON P.id = O.idprofil WHERE P.typ = 'POS') AS moteurs,
       (SELECT string_agg(commun.clair(U.nomdomaine, [*CLE*]), ' ') FROM "prj[*IDP*]".url U
        WHERE U.id <> [*IDSITE*] AND U.id IN (
          SELECT S.idurl FROM "prj[*IDP*]".profil_url S JOIN "prj[*IDP*]".profils P ON P.id = S.idprofil
          WHERE P.typ = 'POS')) AS autres
FROM (SELECT string_agg(to_char(datestart, 'YYYY-MM-DD'), ' ') FILTER (WHERE type IN ([*DEMANDEE*], [*CONNUE*])) AS semaines,
             min(datestart) FILTER (WHERE type = [*CONNUE*]) AS connue,
             string_agg(to_char(datestart, 'YYYY-MM-DD'), ' ') FILTER (WHERE type = [*VISITES*]) AS visites
      FROM "prj[*IDP*]".analytics_recup WHERE idsite = [*IDSITE*]) S
