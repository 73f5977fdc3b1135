-- DB texte {krvglobal}
GRANT ALL ON DATABASE "[*DB*]" TO CURRENT_USER
