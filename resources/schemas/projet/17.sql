-- The schema of one project.
CREATE SCHEMA "prj[*NUMPRJ*]";
SET LOCAL search_path = "prj[*NUMPRJ*]", pg_catalog;

CREATE SEQUENCE analytics_mcana_idmcana_seq;
CREATE SEQUENCE analytics_recup_id_seq;
CREATE SEQUENCE exp_model_idu_seq;
CREATE SEQUENCE groupemc_id_seq;
CREATE SEQUENCE groupesite_idgs_seq;
CREATE SEQUENCE groupeurl_detail_iddetail_seq;
CREATE SEQUENCE groupeurl_idgroupe_seq;
CREATE SEQUENCE mc_id_seq;
CREATE SEQUENCE profils_id_seq;
CREATE SEQUENCE rapports_id_seq;
CREATE SEQUENCE reqlisting_idu_seq;
CREATE SEQUENCE res_noto_idu_seq;
CREATE SEQUENCE res_notoanapd_idancreunik_seq;
CREATE SEQUENCE res_notoanapd_idu_seq;
CREATE SEQUENCE src_pres_id_seq;
CREATE SEQUENCE src_urldet_id_seq;
CREATE SEQUENCE src_urldom_id_seq;
CREATE SEQUENCE tb_model_id_seq;
CREATE SEQUENCE url_id_seq;

CREATE TABLE anac_groupe (
  idgroupe integer,
  idrapport integer,
  idor integer,
  idmc integer,
  idgmc integer,
  nbpagcon integer,
  nbblcon integer,
  pr integer DEFAULT -2,
  alexa integer,
  idprofil integer
);

CREATE TABLE anac_pages (
  idgroupe integer,
  idrapport integer,
  idor integer,
  idmc integer,
  idgmc integer,
  idpages integer,
  score double precision,
  pr integer DEFAULT -2,
  url text,
  idprofil integer
);

CREATE TABLE analytics_mcana (
  idmcana integer NOT NULL DEFAULT nextval('analytics_mcana_idmcana_seq'),
  mc text,
  idmc integer
);

CREATE TABLE analytics_raprochementmc (
  idmc integer NOT NULL,
  idmcana integer NOT NULL
);

CREATE TABLE analytics_recup (
  id integer NOT NULL DEFAULT nextval('analytics_recup_id_seq'),
  datestart date,
  dateend date,
  type integer,
  idsite integer
);

CREATE TABLE analytics_valormc (
  idrecupana integer NOT NULL,
  idorana integer NOT NULL,
  idmcana integer NOT NULL,
  nbvisits integer,
  nbtransactionrevenue real,
  nbgoalcompletionsall integer
);

CREATE TABLE analytics_valormc_tmp (
  idrecupana integer,
  idorana integer,
  idmcana text,
  nbvisits integer,
  nbtransactionrevenue real,
  nbgoalcompletionsall integer,
  pars boolean DEFAULT false
);

CREATE TABLE analytics_valurl (
  idrecupana integer NOT NULL,
  urlana text NOT NULL,
  nbvisits integer,
  nbtransactionrevenue real,
  nbgoalcompletionsall integer
);

CREATE TABLE analytics_valurl_tmp (
  idrecupana integer,
  urlana text,
  nbvisits integer,
  nbtransactionrevenue real,
  nbgoalcompletionsall integer
);

CREATE TABLE analytics_valurlormc (
  idrecupana integer NOT NULL,
  urlana text NOT NULL,
  idorana integer NOT NULL,
  idmcana integer NOT NULL,
  nbvisits integer
);

CREATE TABLE analytics_valurlormc_tmp (
  idrecupana integer,
  urlana text,
  idorana integer,
  idmcana text,
  nbvisits integer,
  pars boolean DEFAULT false
);

CREATE TABLE analytics_valvisite (
  idrecupana integer NOT NULL,
  nbvisits integer,
  nbtransactionrevenue real,
  nbgoalcompletionsall integer
);

CREATE TABLE cache_meilpos (
  idrapport integer,
  idmc integer,
  idor integer,
  idurl integer,
  posact integer,
  posprec integer,
  evo integer,
  etat char(2),
  meilleur integer,
  datemeilleur date
);

CREATE TABLE cache_meilposprec (
  idrapport integer,
  idrapportprec integer,
  datecrea date
);

CREATE TABLE cache_syntbl (
  idrapport integer,
  totalliens integer,
  totalsites integer,
  totallinkjuice real,
  nouveausite integer,
  idurl integer
);

CREATE TABLE exp_model (
  idu integer NOT NULL DEFAULT nextval('exp_model_idu_seq'),
  nom text,
  datedernierexport timestamp,
  typemod varchar(5),
  favoris boolean,
  idcss integer
);

CREATE TABLE exp_modeldetail (
  idu integer,
  ordre integer,
  typebloc integer,
  valeur bytea,
  image bytea,
  extention varchar(10)
);

CREATE TABLE groupemc (
  id integer NOT NULL DEFAULT nextval('groupemc_id_seq'),
  nomgroupe text
);

CREATE TABLE groupemc_detail (
  idg integer,
  idmc integer
);

CREATE TABLE groupesite (
  idgs integer NOT NULL DEFAULT nextval('groupesite_idgs_seq'),
  idprofil integer,
  nom text
);

CREATE TABLE groupesite_detail (
  idgs integer,
  idurl integer
);

CREATE TABLE groupeurl (
  idgroupe integer NOT NULL DEFAULT nextval('groupeurl_idgroupe_seq'),
  nomgroupe text
);

CREATE TABLE groupeurl_detail (
  idregle integer NOT NULL DEFAULT nextval('groupeurl_detail_iddetail_seq'),
  idgroupe integer,
  regle varchar(255),
  typeregle integer
);

CREATE TABLE mc (
  id integer DEFAULT nextval('mc_id_seq'),
  mc text,
  score bigint DEFAULT 50
);

CREATE TABLE profil_mc (
  idprofil integer,
  idmc integer
);

CREATE TABLE profil_or (
  idprofil integer,
  idor integer,
  pays varchar(2)
);

CREATE TABLE profil_url (
  idprofil integer,
  idurl integer
);

CREATE TABLE profils (
  id integer DEFAULT nextval('profils_id_seq'),
  typ char(8),
  nom text,
  dernier timestamp,
  prochain timestamp,
  programmation text,
  nbr integer,
  modification date,
  profondeur integer,
  timer integer,
  variation smallint,
  envoimail boolean,
  idpexportation integer,
  iduexportation integer,
  maila text,
  mailcci text,
  mailde text,
  mailobjet text,
  mailmsg text,
  vjxactif boolean DEFAULT false,
  motscles integer DEFAULT -1,
  ors integer DEFAULT -1,
  profiloption text,
  ponderationmcauto smallint DEFAULT 0
);

CREATE TABLE rapport_mc (
  idrapport integer,
  idmc integer,
  nbrzone integer DEFAULT -3
);

CREATE TABLE rapport_or (
  idrapport integer,
  idor integer,
  nom text
);

CREATE TABLE rapport_url (
  idrapport integer,
  idurl integer,
  pr smallint DEFAULT -2
);

CREATE TABLE rapports (
  id integer DEFAULT nextval('rapports_id_seq'),
  idprofil integer,
  date timestamp,
  ivp integer,
  etat char(1) DEFAULT 'F',
  prof integer DEFAULT 100
);

CREATE TABLE reqinfo (
  idr integer,
  idor integer,
  idurl integer,
  nb integer
);

CREATE TABLE reqlisting (
  idu integer NOT NULL DEFAULT nextval('reqlisting_idu_seq'),
  idr integer,
  idor integer,
  idmc integer,
  idurl integer,
  prof integer,
  type char(2),
  etat char(2) DEFAULT 'AT',
  pays varchar(2)
);

CREATE TABLE res_lead (
  idrapport integer,
  score double precision,
  idrgp integer,
  "position" integer,
  idor integer,
  idmc integer,
  url integer,
  urldet integer,
  filtre boolean
);

CREATE TABLE res_leadtmp (
  idrapport integer,
  "position" integer,
  idor integer,
  idmc integer,
  url text,
  urldet text,
  urlparse boolean DEFAULT false,
  urldetparse boolean DEFAULT false
);

CREATE TABLE res_noto (
  idu integer NOT NULL DEFAULT nextval('res_noto_idu_seq'),
  idrapport integer,
  idor integer,
  idurl integer,
  url integer,
  urldet integer
);

CREATE TABLE res_notoanap (
  idr integer,
  idp integer,
  ids integer,
  et char(1),
  pr integer DEFAULT -2,
  nbl integer
);

CREATE TABLE res_notoanapd (
  idu integer NOT NULL DEFAULT nextval('res_notoanapd_idu_seq'),
  idr integer,
  idp integer,
  idsdest integer,
  urldestdet text,
  ancre text,
  nofollow boolean DEFAULT false,
  ids integer,
  idancreunik integer NOT NULL,
  gagner boolean DEFAULT false,
  perdu boolean DEFAULT false
);

CREATE TABLE res_notoprsite (
  idr integer,
  ids integer,
  pr integer DEFAULT -2
);

CREATE TABLE res_notosynthese (
  ids integer,
  idr integer,
  typeval char(1),
  nbliens integer,
  nbsitesliants integer,
  dispersion real,
  nbpagesliees integer,
  tauxliensprofonds real,
  nbancres integer,
  diversiteancres real,
  linkjuice real
);

CREATE TABLE res_nototmp (
  idrapport integer,
  idor integer,
  idurl integer,
  url text,
  urldet text,
  urlparse boolean DEFAULT false,
  urldetparse boolean DEFAULT false
);

CREATE TABLE res_pos (
  idrapport integer,
  "position" integer,
  idor integer,
  idmc integer,
  idurl integer,
  urldet text,
  titre text,
  idrgp integer,
  score double precision,
  filtre boolean
);

CREATE TABLE res_pres (
  idu integer NOT NULL DEFAULT nextval('res_noto_idu_seq'),
  idrapport integer,
  idor integer,
  idurl integer,
  urldet integer
);

CREATE TABLE res_prestmp (
  idrapport integer,
  idor integer,
  idurl integer,
  urldet text,
  urldetparse boolean DEFAULT false
);

CREATE TABLE src_pres (
  id integer NOT NULL DEFAULT nextval('src_pres_id_seq'),
  url text
);

CREATE TABLE src_urldet (
  id integer NOT NULL DEFAULT nextval('src_urldet_id_seq'),
  url text
);

CREATE TABLE src_urldom (
  id integer NOT NULL DEFAULT nextval('src_urldom_id_seq'),
  nomdomaine text
);

CREATE TABLE srcpag_prcache (
  idp integer,
  date date,
  pr smallint
);

CREATE TABLE tb_model (
  id integer NOT NULL,
  nom text,
  mdefaut boolean
);

CREATE TABLE tb_modeldetail (
  idt integer,
  ordre integer,
  nom text,
  filtre varchar(255),
  indice integer
);

CREATE TABLE test (
  texte text
);

CREATE TABLE url (
  id integer DEFAULT nextval('url_id_seq'),
  nomdomaine text,
  propr boolean
);

CREATE TABLE version (
  vers integer
);

COMMENT ON COLUMN res_notosynthese.typeval IS 'G gagner, P perdut, T tous';
COMMENT ON TABLE analytics_recup IS 'type :
1 : valormc
2 : valurl
3 : valurlormc';

ALTER SEQUENCE analytics_mcana_idmcana_seq OWNED BY analytics_mcana.idmcana;
ALTER SEQUENCE analytics_recup_id_seq OWNED BY analytics_recup.id;
ALTER SEQUENCE groupemc_id_seq OWNED BY groupemc.id;
ALTER SEQUENCE groupesite_idgs_seq OWNED BY groupesite.idgs;
ALTER SEQUENCE groupeurl_detail_iddetail_seq OWNED BY groupeurl_detail.idregle;
ALTER SEQUENCE groupeurl_idgroupe_seq OWNED BY groupeurl.idgroupe;
ALTER SEQUENCE reqlisting_idu_seq OWNED BY reqlisting.idu;
ALTER SEQUENCE res_noto_idu_seq OWNED BY res_noto.idu;
ALTER SEQUENCE res_notoanapd_idancreunik_seq OWNED BY res_notoanapd.idancreunik;
ALTER SEQUENCE res_notoanapd_idu_seq OWNED BY res_notoanapd.idu;
ALTER SEQUENCE src_pres_id_seq OWNED BY src_pres.id;
ALTER SEQUENCE src_urldet_id_seq OWNED BY src_urldet.id;
ALTER SEQUENCE src_urldom_id_seq OWNED BY src_urldom.id;
ALTER SEQUENCE tb_model_id_seq OWNED BY tb_model.id;

ALTER TABLE analytics_mcana ADD CONSTRAINT analytics_mcana_pkey PRIMARY KEY (idmcana);
ALTER TABLE analytics_raprochementmc ADD CONSTRAINT analytics_raprochementmc_pk PRIMARY KEY (idmc, idmcana);
ALTER TABLE analytics_recup ADD CONSTRAINT "analytics_recupClePrimaire" PRIMARY KEY (id);
ALTER TABLE analytics_valormc ADD CONSTRAINT "analytics_valormcClePrimaire" PRIMARY KEY (idrecupana, idorana, idmcana);
ALTER TABLE analytics_valurl ADD CONSTRAINT "analytics_valurlClePrimaire" PRIMARY KEY (idrecupana, urlana);
ALTER TABLE analytics_valurlormc ADD CONSTRAINT "analytics_valurlormcClePrimaire" PRIMARY KEY (idrecupana, urlana, idorana, idmcana);
ALTER TABLE analytics_valvisite ADD CONSTRAINT "analytics_valvisiteClePrimaire" PRIMARY KEY (idrecupana);
ALTER TABLE exp_model ADD CONSTRAINT exp_modelpk PRIMARY KEY (idu);
ALTER TABLE groupeurl_detail ADD CONSTRAINT groupeurl_detail_pkey PRIMARY KEY (idregle);
ALTER TABLE groupeurl ADD CONSTRAINT groupeurl_pkey PRIMARY KEY (idgroupe);

CREATE INDEX "Tableanalytics_valormc_tmpIndexcle" ON analytics_valormc_tmp (idrecupana, idorana, idmcana);
CREATE INDEX "Tableanalytics_valormc_tmpIndexidmcana" ON analytics_valormc_tmp (idmcana);
CREATE INDEX analytics_mcana_indexmc ON analytics_mcana (mc);
CREATE INDEX analytics_valurl_tmp_index ON analytics_valurl_tmp (idrecupana, urlana);
CREATE INDEX analytics_valurlormc_tmp_index ON analytics_valurlormc_tmp (idrecupana, urlana, idorana, idmcana);
CREATE INDEX analytics_valurlormc_tmp_indexidmcana ON analytics_valurlormc_tmp (idmcana);
CREATE INDEX cache_meilposindex ON cache_meilpos (idrapport, idmc, idor, idurl);
CREATE UNIQUE INDEX id ON profils (id);
CREATE UNIQUE INDEX idprofil ON rapports (id);
CREATE INDEX idr ON res_pos (idrapport);
CREATE UNIQUE INDEX idu ON reqlisting (idu);
CREATE INDEX indexanalyse ON res_notoanap (idr, idp);
CREATE INDEX indexanalysejoinpd ON res_notoanapd (idr, idp);
CREATE INDEX indexanalysepd ON res_notoanapd (idr, urldestdet);
CREATE INDEX indexrapport_url ON rapport_url (idrapport, idurl);
CREATE INDEX mctxt ON mc (mc);
CREATE INDEX posidmcidor ON res_pos (idrapport, idmc, idor);
CREATE INDEX reqlisting_etatidr ON reqlisting (idr, etat);
CREATE INDEX reqlistingidr ON reqlisting (idr, idor, idmc);
CREATE INDEX resleadmc ON res_lead (idrapport, idmc);
CREATE INDEX resleador ON res_lead (idrapport, idor);
CREATE INDEX resnotoidx ON res_noto (idrapport, urldet);
CREATE UNIQUE INDEX urldetid ON src_urldet (id);

INSERT INTO version (vers) VALUES (17);
