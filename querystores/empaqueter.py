#!/usr/bin/env python3
"""Packs the statements of sql/<store>/<number>_<what it does>.sql into one C++ table.

The first line of a statement names its placeholders and columns for readers and tests; it is dropped.
"""
import re
import sys
from pathlib import Path

dossier, sortie = Path(sys.argv[1]), Path(sys.argv[2])
lignes = ['struct EnonceRange { const char *magasin; int numero; const char *sql; };',
          'static const EnonceRange ENONCES[] = {']
for fichier in sorted(dossier.glob('*/*.sql')):
    numero = re.match(r'(\d+)_\w+\.sql$', fichier.name)
    entete, _, sql = fichier.read_text(encoding='utf-8').partition('\n')
    if not numero or not entete.startswith('-- '):
        sys.exit(f'{fichier}: number_name.sql with a first line "-- placeholders -> columns" expected')
    lignes.append(f'{{"{fichier.parent.name}", {numero[1]}, R"~~({sql.strip()})~~"}},')
sortie.write_text('\n'.join(lignes + ['};\n']), encoding='utf-8')
