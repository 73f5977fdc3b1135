-- USER_NAME texte {postgreszelto}
ALTER ROLE "[*USER_NAME*]" LOGIN
