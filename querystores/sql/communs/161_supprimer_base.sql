-- NOM_BASE texte {krvglobal_backup_9}
DROP DATABASE "[*NOM_BASE*]"
