-- A rule written with "http://" also finds the pages of a site that has moved to https.
SET LOCAL search_path = commun, pg_catalog;

CREATE OR REPLACE FUNCTION commun.regleurl(url text, regle text, typeregle integer) RETURNS boolean LANGUAGE sql IMMUTABLE AS
$$ SELECT CASE typeregle
     WHEN 1 THEN btrim(url, E' \t\r\n') = btrim(regle, E' \t\r\n') OR
                 (regle LIKE 'http://%' AND btrim(url, E' \t\r\n') = 'https' || substr(btrim(regle, E' \t\r\n'), 5))
     WHEN 0 THEN CASE WHEN regle LIKE 'http://%' AND url LIKE 'https://%' THEN 'http' || substr(url, 6) ELSE url END
                 LIKE replace(replace(replace(replace(regle, '\', '\\'), '%', '\%'), '_', '\_'), '*', '%')
     ELSE false END $$;
