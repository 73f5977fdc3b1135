#!/bin/bash
# emballer.sh BUILD_FOLDER FILE [OPTION OF MAKESELF...]: makes the installer of what that folder has built.
set -euo pipefail
ici=$(dirname "$0") build=$1 fichier=$2
shift 2

umask 022
contenu=$(mktemp -d)
trap 'rm -rf "$contenu"' EXIT
DESTDIR= cmake --install "$build" --prefix "$contenu/suite" --strip > /dev/null
cp "$ici"/{installer.sh,raccourcis.sh,paquets.txt} "$build/cmake/installation/echanger" "$contenu"
version=$(head -n 1 "$contenu/suite/lib/korvel/installation.txt")
rm -f "$fichier"
# Without --nox11 an installer that has no terminal opens one, and nobody learns how it ended.
makeself --quiet --tar-quietly --nox11 --noprogress --nomd5 --nocrc --sha256 --complevel 6 \
  --tar-extra "--owner=0 --group=0" "$@" "$contenu" "$fichier" "Korvel $version" bash installer.sh > /dev/null
