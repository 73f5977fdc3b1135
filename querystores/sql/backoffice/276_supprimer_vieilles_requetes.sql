-- 
DELETE FROM commun.logreq WHERE date < now() - interval '30 days'
