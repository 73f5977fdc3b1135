-- NOM texte, RT texte, IDA entier -> idgg
-- One that is added again, since Google took its access back, isn't listed twice.
WITH ancien AS (
  UPDATE commun.ga_compte SET refresh_token = commun.chiffre([*RT*], [*CLE*]), idapp = [*IDA*]
  WHERE idgg = (SELECT max(idgg) FROM commun.ga_compte WHERE nom = [*NOM*] AND nom <> '') RETURNING idgg
), neuf AS (
  INSERT INTO commun.ga_compte (nom, refresh_token, idapp)
  SELECT [*NOM*], commun.chiffre([*RT*], [*CLE*]), [*IDA*] WHERE NOT EXISTS (SELECT FROM ancien) RETURNING idgg
)
SELECT idgg FROM ancien UNION ALL SELECT idgg FROM neuf
