-- NOM texte {krvglobal_backup_2}, NOUVEAU texte {krvglobal_backup_3}
ALTER DATABASE "[*NOM*]" RENAME TO "[*NOUVEAU*]"
