-- NOW date
-- What a clock that was ahead has dated, and others are compared with: the last restore, before which all deliveries are
-- void.
UPDATE commun.parametredate SET dateh = [*NOW*] WHERE dateh > [*NOW*]
