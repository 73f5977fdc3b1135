-- NOW date, UTC date
-- What has waited for its next attempt since a moment that is still to come: the clock was ahead, or the user has
-- travelled west. A delivery never waits longer than five days.
UPDATE commun.tache SET derniererr = [*NOW*] WHERE derniererr > [*NOW*];
UPDATE commun.tache SET arret = least(arret, [*UTC*]), reprise = least(reprise, [*UTC*]) WHERE greatest(arret, reprise) > [*UTC*];
UPDATE commun.livraison SET premierechec = [*NOW*] WHERE premierechec > [*NOW*];
UPDATE commun.livraison SET prochain = [*NOW*] WHERE prochain > [*NOW*]::timestamp + interval '5 days'
