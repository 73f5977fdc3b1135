-- -> apartirdeD
SELECT apartirde AS apartirdeD FROM commun.comptemail
