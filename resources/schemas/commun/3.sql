-- The reports that are still to be delivered by mail or FTP.
SET LOCAL search_path = commun, pg_catalog;

CREATE TABLE IF NOT EXISTS livraison (
  idprojet integer NOT NULL,
  idprofil integer NOT NULL,
  idrapport integer NOT NULL,
  dcrea timestamp NOT NULL,
  prochain timestamp,                  -- the next attempt; NULL once it is given up
  essais integer NOT NULL DEFAULT 0,   -- that failed
  premierechec timestamp,
  erreur text,                         -- the cause of the last failure
  messageid text,                      -- the same for every attempt
  servis text[] NOT NULL DEFAULT '{}', -- the addresses that have the mail
  PRIMARY KEY (idprojet, idprofil, idrapport)
);
