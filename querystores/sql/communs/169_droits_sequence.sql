-- TAB brut {commun.projet_id_seq}
GRANT ALL ON SEQUENCE [*TAB*] TO CURRENT_USER
