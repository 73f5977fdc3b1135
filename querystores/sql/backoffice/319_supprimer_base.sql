-- NOM_BASE texte {krvglobal_backup_1}
DROP DATABASE IF EXISTS "[*NOM_BASE*]"
