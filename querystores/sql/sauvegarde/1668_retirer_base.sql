-- NOM texte {krvglobal_backup_2}
DROP DATABASE IF EXISTS "[*NOM*]"
