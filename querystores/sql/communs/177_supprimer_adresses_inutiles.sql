-- PRJ entier, SOUSSQL brut {SELECT id FROM "prj[*PRJ*]".rapports}
-- Pages that no result names any more: after a year of new results they would take more room than the reports that are
-- left. The lock keeps a report that is being closed from taking up one of them meanwhile.
LOCK TABLE "prj[*PRJ*]".src_urldet, "prj[*PRJ*]".src_pres IN SHARE ROW EXCLUSIVE MODE;
DELETE FROM "prj[*PRJ*]".src_urldet U
WHERE NOT EXISTS (SELECT FROM "prj[*PRJ*]".res_lead WHERE urldet = U.id)
  AND NOT EXISTS (SELECT FROM "prj[*PRJ*]".res_noto WHERE urldet = U.id)
  AND NOT EXISTS (SELECT FROM "prj[*PRJ*]".res_notoanap WHERE idp = U.id)
  AND NOT EXISTS (SELECT FROM "prj[*PRJ*]".res_notoanapd WHERE idp = U.id)
  AND NOT EXISTS (SELECT FROM "prj[*PRJ*]".anac_pages WHERE idpages = U.id);
DELETE FROM "prj[*PRJ*]".src_pres U WHERE NOT EXISTS (SELECT FROM "prj[*PRJ*]".res_pres WHERE urldet = U.id)
