-- NOM texte {krvglobal_backup_2}
CREATE DATABASE "[*NOM*]" TEMPLATE template0 ENCODING 'UTF8'
