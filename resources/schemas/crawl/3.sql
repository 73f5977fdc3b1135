-- The schema of one site audit.
CREATE SCHEMA "cr[*IDP*]-[*IDA*]";
SET LOCAL search_path = "cr[*IDP*]-[*IDA*]", pg_catalog;

CREATE SEQUENCE mc_idm_seq;
CREATE SEQUENCE page_idp_seq;
CREATE SEQUENCE pageext_idp_seq;

CREATE TABLE cache_contenu (
  idgroup integer,
  idmc integer,
  mc text,
  rang integer,
  poids integer,
  densiteponderee integer,
  occurences integer,
  densite integer,
  nbpage integer,
  prcpage double precision
);

CREATE TABLE cache_liancre (
  ancre text,
  nbl integer,
  nbps integer,
  nbpd integer,
  lr real
);

CREATE TABLE duplicateh1 (
  idp integer,
  h1 text
);

CREATE TABLE duplicatetitremeta (
  idp integer,
  titre text,
  meta text
);

CREATE TABLE html (
  id integer,
  src text
);

CREATE TABLE infop (
  ndd text,
  sid text,
  frame boolean
);

CREATE TABLE link (
  ids integer,
  idd integer,
  texte text,
  nb integer,
  nof boolean
);

CREATE TABLE link_ext (
  ids integer,
  idd integer,
  texte text,
  nb integer,
  nof boolean
);

CREATE TABLE mc (
  idm integer NOT NULL DEFAULT nextval('mc_idm_seq'),
  mc text,
  totoc integer,
  sumd real,
  totp integer,
  ocl integer
);

CREATE TABLE occmc (
  idp integer,
  idm integer,
  oc integer,
  d real
);

CREATE TABLE p_tmc (
  idp integer,
  m text,
  d real,
  parse boolean DEFAULT false,
  oc integer
);

CREATE TABLE page (
  idp integer NOT NULL DEFAULT nextval('page_idp_seq'),
  url text,
  etat integer,
  nbls integer,
  treeid integer,
  nble integer,
  prof integer,
  lr real,
  nbm integer,
  tsc real,
  nblsext integer,
  pr smallint DEFAULT -2,
  nbfacbloq integer
);

CREATE TABLE pageext (
  idp integer NOT NULL DEFAULT nextval('pageext_idp_seq'),
  url text,
  etat integer DEFAULT 0
);

CREATE TABLE profil_groupesurl (
  idgroupe integer
);

CREATE TABLE profil_info (
  nom text,
  url text,
  releverpr boolean,
  verifierliensortant boolean,
  analyselexical boolean,
  suivrenofollow boolean,
  analysernoindex boolean,
  analysernoncanonique boolean,
  idsession varchar(255),
  nbpages integer DEFAULT 2000
);

CREATE TABLE profil_urlignorer (
  filtre text
);

CREATE TABLE redirect (
  idpage integer,
  status integer,
  page text
);

CREATE TABLE sm_filtre (
  noindex boolean DEFAULT false,
  canonique boolean DEFAULT false,
  groupe boolean DEFAULT false,
  url boolean DEFAULT false
);

CREATE TABLE sm_filtregroupes (
  idgroupe integer
);

CREATE TABLE sm_filtreurl (
  filtre varchar(255)
);

CREATE TABLE tmp_link (
  ids integer,
  dest text,
  texte text,
  nb integer,
  parsedest boolean DEFAULT false,
  nof boolean
);

CREATE TABLE tmp_link_ext (
  ids integer,
  dest text,
  texte text,
  nb integer,
  parsedest boolean,
  nof boolean
);

CREATE TABLE version (
  version integer
);

ALTER SEQUENCE mc_idm_seq OWNED BY mc.idm;
ALTER SEQUENCE page_idp_seq OWNED BY page.idp;
ALTER SEQUENCE pageext_idp_seq OWNED BY pageext.idp;

ALTER TABLE infop ADD CONSTRAINT infop_ndd_key UNIQUE (ndd);

CREATE INDEX cache_contenu_index1 ON cache_contenu (idgroup, rang);
CREATE INDEX etat ON page (etat);
CREATE UNIQUE INDEX idm ON mc (idm);
CREATE INDEX indexduplicateh1idp ON duplicateh1 (idp);
CREATE INDEX indexduplicatetitremetaidp ON duplicatetitremeta (idp);
CREATE INDEX linkidd ON link (idd);
CREATE INDEX linkids ON link (ids);
CREATE INDEX mcmc ON mc (mc);
CREATE INDEX occmcidm ON occmc (idm);
CREATE UNIQUE INDEX prim ON link (ids, idd);
CREATE INDEX prsetmc ON p_tmc (parse);
CREATE INDEX tmp_link_ext_parsedest_key ON tmp_link_ext (parsedest);
CREATE INDEX tmplinkparsedest ON tmp_link (parsedest);
CREATE UNIQUE INDEX unik ON page (idp);
CREATE UNIQUE INDEX unikhtml ON html (id);
CREATE INDEX url ON page (url);

INSERT INTO version (version) VALUES (3);
