-- NOW date
UPDATE commun.projet P SET datevar = [*NOW*] WHERE P.etat = 0 AND EXISTS (
  SELECT FROM commun.dernierrapport D WHERE D.idprojet = P.id AND D.typeana IN ('POS', 'NOT', 'LEAD')
  AND (P.datevar IS NULL OR D.dateana > P.datevar))
