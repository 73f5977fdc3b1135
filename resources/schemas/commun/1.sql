-- The schema that all projects share.
CREATE SCHEMA commun;
CREATE EXTENSION pgcrypto SCHEMA commun;
SET LOCAL search_path = commun, pg_catalog;

-- Texts at rest, enciphered under the name key.
CREATE FUNCTION commun.chiffre(texte text, cle text) RETURNS text LANGUAGE sql IMMUTABLE STRICT AS
$$ SELECT '\x' || encode(commun.encrypt(convert_to(texte,'UTF8'), convert_to(cle,'UTF8'), 'aes'), 'hex') $$;
CREATE FUNCTION commun.clair(chiffre text, cle text) RETURNS text LANGUAGE sql IMMUTABLE STRICT AS
$$ SELECT convert_from(commun.decrypt(chiffre::bytea, convert_to(cle,'UTF8'), 'aes'), 'UTF8') $$;
CREATE FUNCTION commun.regleurl(url text, regle text, typeregle integer) RETURNS boolean LANGUAGE sql IMMUTABLE AS
$$ SELECT CASE typeregle
     WHEN 1 THEN btrim(url, E' \t\r\n') = btrim(regle, E' \t\r\n')
     WHEN 0 THEN url LIKE replace(replace(replace(replace(regle, '\', '\\'), '%', '\%'), '_', '\_'), '*', '%')
     ELSE false END $$;
CREATE FUNCTION commun.linkjuice(pr integer, nbl integer) RETURNS double precision LANGUAGE sql IMMUTABLE AS
$$ SELECT CASE WHEN coalesce(pr, -2) < 0 THEN 0 WHEN coalesce(nbl, 0) = 0 THEN 0.001
     ELSE greatest(pr * 0.8 / nbl, 0.001) END::double precision $$;

CREATE TABLE version (
  vers integer NOT NULL
);

CREATE TABLE projet (
  id serial PRIMARY KEY,
  nom text NOT NULL,
  datecreation timestamp NOT NULL DEFAULT now(),
  dateouverture timestamp,
  datevar timestamp,
  variation integer NOT NULL DEFAULT 0,
  nomprofilvar text,
  typeprofil text,
  idprofilvar integer NOT NULL DEFAULT -1,
  etat smallint NOT NULL DEFAULT 0
);

CREATE TABLE orlisting (
  id integer PRIMARY KEY,
  nom text NOT NULL,
  pays integer NOT NULL,
  langue integer NOT NULL,
  typeor integer NOT NULL DEFAULT 1,
  score smallint NOT NULL DEFAULT 100,
  actifposit boolean NOT NULL DEFAULT false,
  actifnoto boolean NOT NULL DEFAULT false,
  actifpres boolean NOT NULL DEFAULT false
);

CREATE TABLE orliste (
  id serial PRIMARY KEY,
  nom text NOT NULL
);

CREATE TABLE orliste_detail (
  id integer NOT NULL REFERENCES orliste ON DELETE CASCADE,
  idor integer NOT NULL,
  PRIMARY KEY (id, idor)
);

CREATE TABLE "position" (
  "position" integer PRIMARY KEY,
  ponderation integer NOT NULL
);

CREATE TABLE filecomplete (
  idprojet integer NOT NULL,
  idprofil integer NOT NULL,
  date timestamp NOT NULL,
  type text,
  encours boolean NOT NULL DEFAULT false,
  nbreq integer NOT NULL DEFAULT 0,
  vjxactif boolean NOT NULL DEFAULT false
);

CREATE TABLE tache (
  idpr integer NOT NULL,
  idpro integer NOT NULL,
  idr integer NOT NULL DEFAULT -1,
  type text NOT NULL,
  etape text NOT NULL DEFAULT 'AT',
  auto boolean NOT NULL DEFAULT false,
  envoismail boolean NOT NULL DEFAULT false,
  dcrea timestamp NOT NULL DEFAULT now(),
  datedepart timestamp,
  pourcentdepart integer NOT NULL DEFAULT 0,
  pause text NOT NULL DEFAULT 'N',
  derniererr timestamp,
  nberr smallint NOT NULL DEFAULT 0,
  fait integer NOT NULL DEFAULT 0,
  total integer NOT NULL DEFAULT 0,
  nbvjx integer NOT NULL DEFAULT 0,
  PRIMARY KEY (idpr, idpro)
);

CREATE TABLE dernierrapport (
  idligne serial PRIMARY KEY,
  idprojet integer NOT NULL,
  idana integer NOT NULL,
  typeana text NOT NULL,
  nomana text,
  variation integer NOT NULL DEFAULT 0,
  dateana timestamp NOT NULL,
  etatmail integer NOT NULL DEFAULT 0,
  lu boolean NOT NULL DEFAULT false,
  UNIQUE (idprojet, idana)
);

CREATE TABLE parametre (
  nom text PRIMARY KEY,
  valeur text NOT NULL DEFAULT ''
);

CREATE TABLE parametredate (
  nom text,
  idp integer,
  ida integer,
  idr integer,
  dateh timestamp,
  PRIMARY KEY (nom, idp, ida, idr)
);

CREATE TABLE logreq (
  date timestamp NOT NULL DEFAULT now(),
  page integer,
  idor integer,
  cod integer
);

CREATE TABLE mc_corpus (
  mc text PRIMARY KEY,
  occ integer NOT NULL CHECK (occ > 0)
);

CREATE TABLE exp_css (
  idcss serial PRIMARY KEY,
  nom text NOT NULL,
  css text NOT NULL,
  modifiable boolean NOT NULL DEFAULT true
);

CREATE TABLE exp_cssimage (
  idcss integer NOT NULL,
  nom text NOT NULL,
  image bytea NOT NULL,
  PRIMARY KEY (idcss, nom)
);

CREATE TABLE exp_model (
  idu serial PRIMARY KEY,
  nom text NOT NULL,
  datedernierexport timestamp,
  typemod varchar(5) NOT NULL,
  idcss integer NOT NULL DEFAULT 1
);

CREATE TABLE exp_modeldetail (
  idu integer NOT NULL REFERENCES exp_model ON DELETE CASCADE,
  ordre integer NOT NULL,
  typebloc integer NOT NULL,
  valeur bytea,
  image bytea,
  extention varchar(10),
  PRIMARY KEY (idu, ordre)
);

CREATE TABLE exp_favori (
  idp integer NOT NULL,
  idu integer NOT NULL,
  idcss integer NOT NULL DEFAULT 1,
  nom text NOT NULL,
  typemod varchar(5) NOT NULL,
  PRIMARY KEY (idp, idu)
);

CREATE TABLE comptemail (
  hote text,
  apartirde text,
  repondre text,
  utilisateur text,
  numport text,
  ident_oblig boolean NOT NULL DEFAULT false,
  psd text
);

CREATE TABLE ga_compte (
  idgg serial PRIMARY KEY,
  idapp integer NOT NULL DEFAULT 1,
  nom text,
  refresh_token text
);

CREATE TABLE ga_compteana (
  idgga serial PRIMARY KEY,
  idgg integer NOT NULL REFERENCES ga_compte ON DELETE CASCADE,
  nom text
);

CREATE TABLE ga_propriete (
  idcs serial PRIMARY KEY,
  idgga integer NOT NULL REFERENCES ga_compteana ON DELETE CASCADE,
  nom text
);

CREATE TABLE ga_vue (
  idcs integer NOT NULL REFERENCES ga_propriete ON DELETE CASCADE,
  chaineid text,
  nom text,
  url text
);

CREATE TABLE ga_rapprochement (
  url text PRIMARY KEY,
  chaineid text NOT NULL
);

CREATE TABLE gsc_compte (
  id serial PRIMARY KEY,
  idapp integer NOT NULL DEFAULT 999,
  nom text,
  refresh_token text,
  login text,
  mdp text,
  cookie text,
  valide boolean NOT NULL DEFAULT true
);

CREATE TABLE gsc_site (
  idcompte integer NOT NULL REFERENCES gsc_compte ON DELETE CASCADE,
  url text NOT NULL
);

CREATE INDEX filecomplete_date ON filecomplete (date);
CREATE INDEX filecomplete_profil ON filecomplete (idprojet, idprofil);
CREATE UNIQUE INDEX comptemail_unique ON comptemail ((true));

INSERT INTO version VALUES (1);

INSERT INTO orlisting (id, nom, pays, langue, typeor, actifposit, actifnoto, actifpres) VALUES
  (53, 'Google France', 1, 1, 1, true, false, true),
  (54, 'Google France (pages en français)', 1, 1, 1, true, false, false),
  (55, 'Google France (pages France)', 1, 1, 1, true, false, false),
  (7, 'Yahoo France', 1, 1, 1, true, false, true),
  (8, 'Bing France', 1, 1, 1, true, false, true),
  (425, 'Bing (pages en français)', 1, 1, 1, true, false, false),
  (520, 'Google Search Console', 24, 2, 4, false, true, false),
  (581, 'Majestic', 24, 2, 4, false, true, false),
  (582, 'Ahrefs', 24, 2, 4, false, true, false);

INSERT INTO "position" ("position", ponderation)
SELECT rang, poids FROM unnest(
  ARRAY[100, 75, 60, 50, 45, 40, 35, 30, 27, 25,
  20, 19, 19, 18, 18, 17, 17, 16, 16, 15, 15, 14, 14, 13, 13,
  12, 12, 11, 11, 10, 10, 9, 9, 8, 8, 7, 7, 6, 6, 5]
  || array_fill(1, ARRAY[60])) WITH ORDINALITY AS p (poids, rang);

INSERT INTO parametre (nom, valeur) VALUES
  ('GROUPPOS', 'F1#T3#T10#'),
  ('ETATAFFDERNANALYSE', 'true'),
  ('modeCaptchaGoogle', 'OFF'),
  ('forcerAnalytics', 'OFF'),
  ('notifiactions_KRV', '1');

-- The one look that reports start with. The page margins are needed: without a bottom margin no text
-- of a PDF page starts below its middle.
INSERT INTO exp_css (nom, modifiable, css) VALUES ('Standard', false, $css$
body { margin: 20px; font-family: Arial, "Liberation Sans", sans-serif; font-size: 12px; color: #333333; }
h1 { font-size: 22px; color: #1F3F5F; }
h2 { font-size: 19px; color: #1F3F5F; }
h3 { font-size: 17px; color: #1F3F5F; }
h4 { font-size: 15px; color: #1F3F5F; }
h5 { font-size: 14px; color: #1F3F5F; margin-top: 16px; margin-bottom: 4px; }
h6 { font-size: 12px; color: #777777; margin-top: 0px; margin-bottom: 8px; }
a { color: #1F5FA8; }
blockquote { color: #555555; margin-left: 20px; padding-left: 10px; }
.indicator { margin-bottom: 20px; }
.tListPos { border-collapse: collapse; width: 100%; }
.tListPos th { background-color: #DBDEE4; color: #1F3F5F; padding: 4px; text-align: center; }
.tListPos td { padding: 4px; }
.tOdd { background-color: #FFFFFF; }
.tEven { background-color: #F4F6F9; }
.tNew { color: #1F5FA8; }
.tGone { color: #777777; }
.tEqual { color: #777777; }
.tWin { color: #2E7D32; }
.tLost { color: #C62828; }
.tRank1 { background-color: #C8E6C9; }
.tRank2 { background-color: #D3EBCD; }
.tRank3 { background-color: #DEF0D2; }
.tRank4 { background-color: #E9F5D8; }
.tRank5 { background-color: #F4FADE; }
.tRank6 { background-color: #FFFDE0; }
.tRank7 { background-color: #FFF5D6; }
.tRank8 { background-color: #FFEBCC; }
.tRank9 { background-color: #FFE0C7; }
.tRank10 { background-color: #FFD6C7; }
.tRank11 { background-color: #FFCCC7; }
.tRank12 { background-color: #ECECEC; }
$css$);

-- The programs replace the models' names. A block names the data it shows by its catalogue number; block
-- type 7 is a table, 8 a chart.
INSERT INTO exp_model (idu, nom, typemod) VALUES
  (1, [*MOD1*], 'POS'),
  (2, [*MOD2*], 'POS'),
  (3, [*MOD1*], 'LEAD'),
  (4, [*MOD2*], 'LEAD'),
  (5, [*MOD1*], 'NOT'),
  (6, [*MOD2*], 'NOT'),
  (7, [*MOD1*], 'SITE'),
  (8, [*MOD2*], 'SITE'),
  (9, [*MOD1*], 'PRES'),
  (10, [*MOD2*], 'PRES');
SELECT setval('exp_model_idu_seq', 10);

INSERT INTO exp_modeldetail (idu, ordre, typebloc, valeur)
SELECT idu, ordre - 1,
       CASE WHEN donnee IN (3, 6, 7, 14, 17, 18, 19, 21, 25, 26, 37, 39, 41) THEN 8 ELSE 7 END,
       convert_to('t=' || donnee, 'UTF8')
FROM (VALUES
  (1, ARRAY[2, 3, 5]),
  (2, ARRAY[2, 3, 4, 5, 6, 7, 8, 10, 11, 0]),
  (3, ARRAY[13, 14]),
  (4, ARRAY[13, 14, 15]),
  (5, ARRAY[24, 18, 23]),
  (6, ARRAY[24, 18, 19, 21, 23, 25, 26, 33, 34, 35]),
  (7, ARRAY[43, 39, 47]),
  (8, ARRAY[37, 38, 39, 40, 41, 43, 44, 45, 46, 47, 48, 49, 50, 51]),
  (9, ARRAY[16, 17]),
  (10, ARRAY[16, 17])
) AS contenu (idu, donnees), unnest(donnees) WITH ORDINALITY AS d (donnee, ordre);
