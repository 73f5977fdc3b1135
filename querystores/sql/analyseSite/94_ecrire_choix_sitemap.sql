-- IDPROJ entier, IDANA entier, NI booleen, CA booleen, GR booleen, UR booleen, GROUPES entiers, FILTRES textes
-- The tables have no key. TRUNCATE makes a second writer wait.
TRUNCATE "cr[*IDPROJ*]-[*IDANA*]".sm_filtre, "cr[*IDPROJ*]-[*IDANA*]".sm_filtregroupes;
INSERT INTO "cr[*IDPROJ*]-[*IDANA*]".sm_filtre (noindex, canonique, groupe, url) VALUES ([*NI*], [*CA*], [*GR*], [*UR*]);
INSERT INTO "cr[*IDPROJ*]-[*IDANA*]".sm_filtregroupes (idgroupe) SELECT unnest([*GROUPES*]);
-- A line that is a page's whole address now, or was when it was first stored, stands for that page alone.
WITH avant AS (DELETE FROM "cr[*IDPROJ*]-[*IDANA*]".sm_filtreurl RETURNING filtre, page),
lignes AS (SELECT texte, rang, regexp_replace(commun.adressecomparee(texte), '^https?:', '') AS adresse
           FROM unnest([*FILTRES*]) WITH ORDINALITY AS L (texte, rang)),
site AS (SELECT regexp_replace(commun.adressecomparee(url), '^https?:', '') AS racine
         FROM "cr[*IDPROJ*]-[*IDANA*]".profil_info)
INSERT INTO "cr[*IDPROJ*]-[*IDANA*]".sm_filtreurl (filtre, page)
SELECT texte, texte IN (SELECT filtre FROM avant WHERE page)
              OR adresse IN (SELECT racine || P.url FROM site, "cr[*IDPROJ*]-[*IDANA*]".page P WHERE P.etat = 200)
FROM lignes ORDER BY rang
