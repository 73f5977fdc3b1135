-- IDPROJ entier, IDANA entier, NI booleen, CA booleen, GR booleen, UR booleen, GROUPES entiers, FILTRES textes
-- The tables have no key. TRUNCATE makes a second writer wait, and the rows stay in the order of writing.
TRUNCATE "cr[*IDPROJ*]-[*IDANA*]".sm_filtre, "cr[*IDPROJ*]-[*IDANA*]".sm_filtregroupes, "cr[*IDPROJ*]-[*IDANA*]".sm_filtreurl;
INSERT INTO "cr[*IDPROJ*]-[*IDANA*]".sm_filtre (noindex, canonique, groupe, url) VALUES ([*NI*], [*CA*], [*GR*], [*UR*]);
INSERT INTO "cr[*IDPROJ*]-[*IDANA*]".sm_filtregroupes (idgroupe) SELECT unnest([*GROUPES*]);
INSERT INTO "cr[*IDPROJ*]-[*IDANA*]".sm_filtreurl (filtre) SELECT unnest([*FILTRES*])
