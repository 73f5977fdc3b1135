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

-- Frequent French words, the most frequent first, and in how many of 376,019 texts each stands: nearly all for
-- the first, some thousands for the last.
INSERT INTO mc_corpus (mc, occ)
SELECT mot, round(350000 / power(1 + rang / 25.0, 1.1))
FROM regexp_split_to_table('
  de la le les et des en a du un une pour dans est que sur par au avec plus ce qui il ne pas se son vous nous sont
  ou aux votre cette sa tout ses ces nos vos leur mais comme on elle fait etre si tous ont meme aussi entre sans
  deux leurs bien notre peut faire ainsi dont apres toutes toute site autres tres avant page fois avoir ans sous
  premier depuis france autre encore selon temps etait moins jour lors ici nouveau contact an quelques paris
  accueil recherche grand ete jours monde premiere chez donc afin service pays partie lieu nom soit chaque trois
  vie jusqu plusieurs informations mon non travail avait mois suite services annee celui ville fin grande pendant
  prix public cas groupe question rien point droit moi annees qualite nouvelle produits mise heures contre projet
  je cours mettre petit gestion exemple livre histoire permet comment ligne article internet vers voir celle homme
  toujours articles maison nombre formation conditions utilisation web vente droits rue entreprise alors forme
  compte general niveau personnes place produit politique mode francais plan beaucoup offre besoin guerre liste
  note acces art type famille date developpement region systeme eau langue francaise enfants choix video femme
  presse personne commune saint cinq quatre sante securite hotel espace petite actualites jeux marche nord sud
  ouest etat roi centre nature film jeu equipe societe code titre numero mail adresse telephone photos photo
  images image projets heure semaine main cote donnees clients client loi force action activite activites
  situation dossier commentaire commentaires message forum blog aide plupart possible certains dernier derniere
  derniers dernieres nouveaux nouvelles musique culture livres auteur texte mots mot avis idee idees resultats
  resultat effet moyen moyens mesure cadre conseil conseils universite ecole etudes etude science sciences
  recherches histoires theatre cinema television radio journal magazine edition editions collection disponible
  disponibles gratuit gratuite gratuitement ensemble long longue haut haute bas basse bon bonne bons bonnes
  meilleur meilleure meilleurs rouge noir blanc bleu vert couleur couleurs taille poids hauteur largeur longueur
  surface volume matiere bois metal fer acier verre papier pierre cuir coton tissu plastique lumiere soleil lune
  terre mer ciel air feu vent pluie neige glace montagne foret arbre arbres fleur fleurs jardin plante plantes
  animal animaux chien chat cheval oiseau poisson viande pain vin biere cafe the lait fromage beurre sucre sel
  huile fruits fruit legumes legume pomme tomate chocolat cuisine recette recettes repas restaurant restaurants
  dejeuner diner table chaise lit chambre chambres salle bain salon bureau porte fenetre mur toit sol escalier
  cave garage immeuble appartement appartements location vacances voyage voyages tourisme sejour avion train
  voiture voitures auto moto velo bus metro gare aeroport route routes autoroute pont port bateau bateaux
  transport transports livraison colis commande commandes panier achat achats acheter vendre magasin magasins
  boutique boutiques marque marques modele modeles promotion promotions remise soldes reduction tarif tarifs euro
  euros dollar argent banque banques credit credits assurance assurances impot impots taxe taxes budget comptes
  finance finances economie economique economiques commerce commercial commerciale industrie industriel
  industrielle usine production fabrication construction travaux batiment batiments architecture ingenieur
  technique techniques technologie technologies informatique ordinateur ordinateurs logiciel logiciels programme
  programmes application applications reseau reseaux serveur fichier fichiers telecharger telechargement logo
  ecran clavier souris imprimante mobile mobiles portable portables tablette batterie connexion utilisateur
  utilisateurs passe securise confidentialite mentions legales cookies newsletter inscription inscrire abonnement
  abonner recevoir envoyer email courriel contacter reponse reponses questions emploi emplois metier metiers
  carriere stage stages salaire salaires salarie salaries employe employes patron directeur directrice direction
  responsable responsables president presidente ministre ministere gouvernement parlement assemblee senat maire
  mairie communes departement departements prefet election elections vote parti partis gauche droite republique
  democratie liberte egalite justice juge tribunal avocat avocats police policier gendarmerie prison crime victime
  victimes enquete proces accident accidents danger risque risques protection prevention secours pompiers urgence
  hopital medecin medecins docteur infirmiere malade malades maladie maladies traitement traitements medicament
  medicaments pharmacie soin soins douleur corps tete visage yeux oeil oreille nez bouche dents cheveux bras jambe
  pied pieds mains doigt dos ventre coeur sang peau os cerveau esprit ame amour ami amis amie amitie pere mere
  parents enfant fils fille filles garcon frere soeur oncle tante mari mariage couple bebe naissance age jeune
  jeunes vieux vieille adulte adultes femmes hommes gens peuple population habitants citoyens social sociale
  sociaux sociales association associations membre membres reunion reunions evenement evenements fete fetes noel
  anniversaire cadeau cadeaux spectacle spectacles concert concerts festival exposition expositions musee musees
  galerie artiste artistes peinture dessin sculpture photographie photographe danse chanson chansons chanteur
  album scene acteur actrice realisateur realisation serie series episode saison roman romans ecrivain poesie
  poeme lecture lire ecrire lettre lettres phrase chapitre bibliotheque dictionnaire definition synonyme
  traduction anglais anglaise allemand allemande espagnol italien europe europeen europeenne europeens
  international internationale nationaux national nationale mondial mondiale etats unis amerique americain afrique
  africain asie chine chinois japon japonais russie allemagne angleterre espagne italie belgique suisse canada
  quebec maroc algerie tunisie inde bresil lyon marseille toulouse nice nantes strasbourg bordeaux lille rennes
  montpellier bretagne normandie provence alpes corse janvier fevrier mars avril mai juin juillet aout septembre
  octobre novembre decembre lundi mardi mercredi jeudi vendredi samedi dimanche matin midi soir nuit hier aujourd
  demain siecle epoque periode moment instant minute minutes seconde secondes printemps automne hiver debut milieu
  zero six sept huit neuf dix onze douze quinze vingt trente quarante cinquante cent mille million millions
  milliard milliards moitie quart tiers double simple simples total totale totalement environ presque seulement
  surtout notamment souvent parfois jamais deja bientot ensuite enfin puis cependant toutefois pourtant dire
  pouvoir vouloir savoir falloir devoir prendre donner aller venir trouver passer demander tenir porter parler
  montrer continuer penser suivre connaitre paraitre arriver sentir attendre vivre sortir rester comprendre rendre
  devenir revenir entendre perdre gagner jouer choisir ouvrir fermer commencer finir creer ajouter modifier
  supprimer utiliser installer verifier consulter comparer decouvrir partager participer proposer organiser
  realiser developper ameliorer augmenter reduire changer garder aider apprendre enseigner etudier travailler
  payer reserver louer construire produire fabriquer vendu achete important importante importants importantes
  different differente differents differentes particulier particuliere special speciale speciaux unique uniques
  facile difficile rapide rapidement lent fort forte faible leger lourd grands grandes petits petites large etroit
  profond court courte plein vide chaud froid sec humide propre sale beau belle beaux belles joli laid riche
  pauvre heureux triste content calme doux dur vrai vraie faux juste certain certaine clair sombre ancien ancienne
  anciens anciennes moderne modernes classique traditionnel traditionnelle naturel naturelle biologique artificiel
  officiel officielle prive privee publics publique publiques local locale locaux locales regional regionale
  municipal rural urbain urbaine environnement energie energies electricite electrique electriques gaz petrole
  nucleaire solaire climat pollution dechets recyclage ecologie durable agriculture agricole ferme champ champs
  cultures recolte elevage peche chasse sport sports sportif football match matchs equipes joueur joueurs club
  clubs ligue coupe champion championnat victoire defaite tennis rugby natation course courses ski randonnee
  entrainement piscine stade loisirs loisir jouet jouets poupee carte cartes billet billets ticket tickets classe
  classes eleve eleves etudiant etudiants professeur professeurs lycee college examen diplome diplomes concours
  lecon exercice exercices mathematiques physique chimie biologie geographie philosophie psychologie sociologie
  theorie methode methodes analyse analyses experience experiences test tests outil outils machine machines moteur
  moteurs piece pieces appareil appareils materiel materiels equipement equipements instrument instruments objet
  objets meuble meubles decoration lampe miroir tapis rideau canape fauteuil armoire vaisselle couteau assiette
  bouteille boite sac sacs valise montre bijou bijoux bague or diamant parfum vetement vetements robe robes
  pantalon chemise chaussure chaussures veste manteau chapeau beaute maquillage coiffure massage relaxation yoga
  regime nutrition alimentation alimentaire aliments vitamine calories minceur cancer diabete virus vaccin grippe
  allergie raison raisons cause causes consequence consequences but objectif objectifs probleme problemes solution
  solutions besoins demande demandes offres proposition decision decisions accord accords contrat contrats regle
  regles reglement norme normes obligation obligations autorisation permis interdit respect responsabilite
  fonction fonctions fonctionnement role roles structure structures organisation organisations institution
  organisme administration administratif administrative fonctionnaire document documents formulaire certificat
  attestation passeport visa identite nationalite etranger etrangers immigration frontiere armee soldat soldats
  militaire militaires arme armes bataille paix revolution empire empereur reine prince chateau chateaux eglise
  cathedrale religion religieux dieu christ bible pape islam musulman juif croix temple prehistoire antiquite
  renaissance patrimoine monument monuments
', '\s+') WITH ORDINALITY AS m (mot, rang)
WHERE mot <> '';
