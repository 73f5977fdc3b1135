-- NOM texte {krvglobal_backup_2}
CREATE DATABASE "[*NOM*]"
