# Installs missing packages, then builds. Sourced by run and test from the top folder;
# run names the targets in `cibles`, all but the tests; test may name another `dossier` and its `reglages` for CMake.

export LC_ALL=C.UTF-8
manquants=()
for paquet in $(grep -v '^#' cmake/paquets.txt); do
  dpkg-query -W -f='${Status}' "$paquet" 2>/dev/null | grep -q 'ok installed' || manquants+=("$paquet")
done
if [ ${#manquants[@]} -gt 0 ]; then
  echo "Paquets manquants : ${manquants[*]}" >&2
  sudo=()
  if [ "$(id -u)" -ne 0 ]; then
    command -v sudo >/dev/null || exit 1
    sudo=(sudo)
  fi
  "${sudo[@]}" apt-get update -q
  "${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qy --no-install-recommends "${manquants[@]}"
fi
dossier=${dossier:-build}
[ -f "$dossier/build.ninja" ] || cmake -S . -B "$dossier" -G Ninja ${reglages:-}
cmake --build "$dossier" ${cibles:+--target $cibles}
