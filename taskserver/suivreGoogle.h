#pragma once

class TBack_action;
class TFormback;
class TGAauto;
class TacheListeProfilGWT;

// Plans the two tasks that ask Google, takes message 24, and tells tray and workbench of their ends.
void suivreGoogle(TFormback &b, TBack_action &actions, TGAauto &analytics, TacheListeProfilGWT &listes);
