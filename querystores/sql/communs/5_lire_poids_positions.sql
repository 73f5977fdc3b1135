-- -> position, ponderation
SELECT "position", ponderation FROM commun."position" ORDER BY 1
