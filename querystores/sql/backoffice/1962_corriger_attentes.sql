-- NOW date
-- What waits for its next attempt since a moment that a wrong clock gave. A delivery never waits longer than five days.
UPDATE commun.tache SET derniererr = [*NOW*] WHERE derniererr > [*NOW*];
UPDATE commun.livraison SET premierechec = [*NOW*] WHERE premierechec > [*NOW*];
UPDATE commun.livraison SET prochain = [*NOW*] WHERE prochain > [*NOW*]::timestamp + interval '5 days'
