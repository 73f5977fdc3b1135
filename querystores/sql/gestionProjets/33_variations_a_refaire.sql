-- NOW date -> id
SELECT P.id FROM commun.projet P WHERE P.etat = 0 AND EXISTS (
  SELECT FROM commun.dernierrapport D WHERE D.idprojet = P.id AND D.typeana IN ('POS', 'NOT', 'LEAD')
  AND (P.datevar IS NULL OR D.dateana > P.datevar)) ORDER BY 1
