-- The look of the reports that the suite ships: the sheet "Standard", and the common models with their titles.
SET LOCAL search_path = commun, pg_catalog;

-- The PDF reads this sheet too. There texts, tables and charts share their edges only while the body alone has side
-- margins; sizes stay in pixels and colours hexadecimal.
UPDATE exp_css SET css = $css$body { margin: 80px 24px 60px; font-family: Arial, sans-serif; font-size: 14px; color: #2B3440 }
#container { max-width: 800px; margin: 0 auto }
.indicator { margin-bottom: 32px }

h1, h2, h3, h4, h5 { font-family: Arial, sans-serif; color: #1D385B }
h1 { font-size: 34px; margin: 0 0 24px; padding-bottom: 10px; border-bottom: 3px solid #228FC6 }
h2 { font-size: 24px; margin: 40px 0 8px; padding-bottom: 4px; border-bottom: 1px solid #C5D0DE }
h3 { font-size: 21px }
h4 { font-size: 19px }
h5 { font-size: 18px; margin: 20px 0 4px }
h6 { font-size: 13px; font-weight: normal; color: #545E6B; margin: 0 0 12px; line-height: 1.4 }
p, blockquote { font-family: Arial, sans-serif; font-size: 14px; color: #2B3440; margin: 10px 0; line-height: 1.5 }
blockquote { padding: 10px 14px; background-color: #F3F6FA; border-left: 3px solid #228FC6 }
ul { margin: 0; line-height: 1.5 }
a { color: #17609E; text-decoration: none }
img { max-width: 100% }
.logo { margin-bottom: 16px }

table { width: 100%; border-collapse: collapse; margin-bottom: 12px }
th, td { font-size: 13px; padding: 6px 4px; border: 1px solid #DDE3EB }
th { background-color: #E4EBF4; color: #1D385B; vertical-align: top }
td { max-width: 300px; overflow-wrap: break-word }
td span { margin-left: 3px; white-space: nowrap }
th a { overflow-wrap: anywhere }
td a { display: inline-block; min-width: 90px; overflow-wrap: anywhere }
sup { line-height: 0 }
.tEven { background-color: #FFFFFF }
.tOdd { background-color: #F7F9FC }
.tGrouping { background-color: #EDF1F7; font-weight: bold }
.tCaption td { font-size: 11px; color: #545E6B; padding: 3px 4px; border: 1px solid #FFFFFF; line-height: 1.5 }

.Owner { color: #17609E }
.tRowNotOwner, .tEqual { color: #545E6B }
.tWin { color: #1E6B2E }
.tLost, .tGone { color: #B3261E }
.tNew { color: #17609E }
.tInfoDate { font-size: 10px; color: #545E6B }

.tRank1 { background-color: #BFE5C4 }
.tRank2 { background-color: #D5EED6 }
.tRank3 { background-color: #E8F5E3 }
.tRank4 { background-color: #F4F8E4 }
.tRank5 { background-color: #FAF7E6 }
.tRank6 { background-color: #F6F3EB }
.tRank7 { background-color: #F3F1ED }
.tRank8 { background-color: #F0F0EE }
.tRank9 { background-color: #EDEEEF }
.tRank10 { background-color: #EAECEE }
.tRank11 { background-color: #E7E9EC }
.tRank12 { background-color: #E4E6EA }

.dataTables_filter { font-size: 13px; color: #545E6B; padding-right: 0; margin-bottom: 8px }
.dataTables_filter input { font: inherit; color: #2B3440; margin-left: 4px; padding: 4px 8px; border: 1px solid #8A98AB; border-radius: 3px }
.qxtb_trie .sorting { position: relative; padding-right: 14px; cursor: pointer }
.qxtb_trie .blocTrie { position: absolute; top: 6px; right: 4px; margin: 0; float: none }
$css$ WHERE idcss = 1;

-- A number is a data block, by its id in the catalogue (type 7 a table, 8 a chart). A word is a title, a marker that the
-- programs replace: the first one heads the report.
DELETE FROM exp_modeldetail WHERE idu BETWEEN 1 AND 10;
INSERT INTO exp_modeldetail (idu, ordre, typebloc, valeur)
SELECT idu, ordre - 1,
       CASE WHEN ordre = 1 THEN 1
            WHEN bloc !~ '^[0-9]+$' THEN 2
            WHEN bloc = ANY ('{3, 6, 7, 14, 17, 18, 19, 21, 25, 26, 37, 39, 41}') THEN 8
            ELSE 7 END,
       convert_to(CASE WHEN bloc !~ '^[0-9]+$' THEN '[' || '*' || bloc || '*' || ']'
                       WHEN bloc = '4' THEN 't=4' || chr(13) || chr(10) || 'c=1'
                       ELSE 't=' || bloc END, 'UTF8')
FROM (VALUES
  (1, 'titrePositions 2 3 5'),
  (2, 'titrePositions visibilite 2 3 positions 4 5 6 7 performance 8 10 11 detail 0'),
  (3, 'titreConcurrence 13 14'),
  (4, 'titreConcurrence classement 13 14 votreSite 15'),
  (5, 'titrePopularite 24 18 23'),
  (6, 'titrePopularite vueEnsemble 24 18 19 21 comparaison 23 25 26 detailLiens 33 34 35'),
  (7, 'titreSite 43 39 47'),
  (8, 'titreSite structure 37 38 39 40 41 facteursBloquants 43 44 45 46 liensInternes 47 48 49 50 contenu 51'),
  (9, 'titreIndexation 16 17'),
  (10, 'titreIndexation situation 16 historique 17')
) AS contenu (idu, blocs), unnest(string_to_array(blocs, ' ')) WITH ORDINALITY AS b (bloc, ordre);
