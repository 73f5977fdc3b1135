-- SCHEMA texte -> nom, valeur
-- A sequence that is set but not yet drawn from shows no last value in the catalogue, so each is asked itself.
SELECT sequencename AS nom,
       (xpath('//v/text()', query_to_xml(format('SELECT last_value - (NOT is_called)::int AS v FROM %I.%I',
                                                schemaname, sequencename), true, false, '')))[1]::text AS valeur
FROM pg_sequences WHERE schemaname = [*SCHEMA*]
