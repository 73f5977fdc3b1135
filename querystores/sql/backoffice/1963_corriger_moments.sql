-- NOW date, UTC date
-- What a clock that was ahead has dated, or one further east, and others are compared with: the last restore, before
-- which all deliveries are void, and the reports under way.
UPDATE commun.parametredate SET dateh = [*NOW*] WHERE dateh > [*NOW*];
UPDATE commun.tache SET reprise = [*UTC*] WHERE datedepart > [*NOW*] AND idr > 0
