-- How addresses are compared. Crawls store the one spelling, users type another: "/catégorie/", "/cat%c3%a9gorie/".
SET LOCAL search_path = commun, pg_catalog;

CREATE FUNCTION commun.adresserecrite(saisie text) RETURNS text LANGUAGE sql IMMUTABLE STRICT PARALLEL SAFE COST 1 AS $$
  WITH encodee AS (
    SELECT string_agg(CASE WHEN m[1] ~ '^[!#-;=?-Z[\]_a-z~]' THEN m[1]
                      ELSE regexp_replace(upper(encode(convert_to(m[1], 'UTF8'), 'hex')), '(..)', '%\1', 'g') END,
                      '' ORDER BY n) AS texte
    FROM regexp_matches(btrim(saisie, E' \t\r\n'), '[!#-;=?-Z[\]_a-z~]+|[^!#-;=?-Z[\]_a-z~]+', 'g')
      WITH ORDINALITY AS M (m, n))
  SELECT coalesce(string_agg(CASE WHEN m[1] !~ '^%..' THEN m[1]
                             WHEN upper(m[1]) ~ '^%(2[DE]|3[0-9]|[46][1-9A-F]|[57][0-9A]|5F|7E)'
                               THEN chr(('x' || substr(m[1], 2))::bit(8)::integer)
                             ELSE upper(m[1]) END, '' ORDER BY n), '')
  FROM encodee, regexp_matches(texte, '%[0-9A-Fa-f]{2}|%|[^%]+', 'g') WITH ORDINALITY AS M (m, n)
$$;

-- The same as adresseComparee in runtime/text/ecritureAdresse.h. Most addresses only have to be looked at.
CREATE FUNCTION commun.adressecomparee(saisie text) RETURNS text LANGUAGE sql IMMUTABLE PARALLEL SAFE AS $$
  SELECT CASE WHEN saisie ~ '[^!#-;=?-Z[\]_a-z~]|%(2[DEde]|3[0-9]|[46][1-9A-Fa-f]|[57][0-9Aa]|5[Ff]|7[Ee]|[0-9A-F]?[a-f])'
         THEN commun.adresserecrite(saisie) ELSE saisie END
$$;

-- Whether a stored address contains that text, compared as above: "9" isn't found in the escape "%A9".
CREATE FUNCTION commun.adressecontient(adresse text, texte text) RETURNS boolean LANGUAGE sql IMMUTABLE PARALLEL SAFE AS $$
  SELECT strpos(adresse, texte) > 0 AND (texte !~ '^[0-9A-F]' OR adresse !~ '%'
         OR adresse ~ ('(?<!%)(?<!%[0-9A-F])' || regexp_replace(texte, '([^[:alnum:]])', '\\\1', 'g')))
$$;
