-- Searches bring their pattern along.
DROP FUNCTION commun.adressecontient(text, text);
