-- TAB brut {commun.projet}
GRANT ALL ON TABLE [*TAB*] TO CURRENT_USER
