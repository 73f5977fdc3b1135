#!/bin/bash
# raccourcis.sh PREFIX [DESTDIR]: writes the link `korvel` and the menu entry, which depend on where the suite lies.
set -euo pipefail
prefixe=${1%/}
racine=${2:-}$prefixe

# A text as a menu entry holds it, and a program as its command line does.
valeur() { printf '%s' "$1" | sed -z 's/\\/\\\\/g; s/\n/\\n/g'; }
commande() { valeur "\"$(printf '%s' "$prefixe/lib/korvel/$1" | sed 's/[\\"`$]/\\&/g; s/%/%%/g')\""; }

umask 022
mkdir -p "$racine/bin" "$racine/share/applications"
ln -sfrT "$racine/lib/korvel/Korvel4" "$racine/bin/korvel"

entree=$racine/share/applications/korvel.desktop
trap 'rm -f "$entree.neuf"' EXIT
cat > "$entree.neuf" << FIN
[Desktop Entry]
Type=Application
Name=Korvel
GenericName=Référencement
GenericName[en]=Search-engine optimisation
Comment=Positions, concurrents, liens et audits de sites
Comment[en]=Positions, competitors, links and site audits
Exec=$(commande Korvel4)
Icon=$(valeur "$prefixe/share/icons/hicolor/256x256/apps/korvel.png")
StartupWMClass=Korvel4
Categories=Office;
Actions=desinstaller;

[Desktop Action desinstaller]
Name=Désinstaller
Name[en]=Uninstall
Exec=$(commande uninstall)
FIN
mv -fT "$entree.neuf" "$entree"
