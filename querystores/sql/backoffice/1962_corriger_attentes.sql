-- NOW date
-- Moments that a wrong clock gave: what waits for its next attempt since then, and what others are compared with, such as
-- the last restore, before which all deliveries are void. A delivery never waits longer than five days.
UPDATE commun.tache SET derniererr = [*NOW*] WHERE derniererr > [*NOW*];
UPDATE commun.livraison SET premierechec = [*NOW*] WHERE premierechec > [*NOW*];
UPDATE commun.livraison SET prochain = [*NOW*] WHERE prochain > [*NOW*]::timestamp + interval '5 days';
UPDATE commun.parametredate SET dateh = [*NOW*] WHERE dateh > [*NOW*]
