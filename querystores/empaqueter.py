#!/usr/bin/env python3
"""Packs the statements of sql/<store>/<number>_<what it does>.sql and the schema scripts into C++ tables.

empaqueter.py SQL_FOLDER SCHEMAS_FOLDER STATEMENTS_OUT SCHEMAS_OUT

The first line of a statement names its placeholders and columns (see README.md here); the placeholders'
names are kept, the line itself is dropped.
"""
import re
import sys
from pathlib import Path

EMPLACEMENT = re.compile(r'(\w+) (?:entiers?|reel|textes?|date|booleen|octets|brut)\b')


def texte(sql):
    return f'R"~~({sql.strip()})~~"'


def enonces(dossier):
    yield 'struct EnonceRange { const char *magasin; int numero; const char *emplacements; const char *sql; };'
    yield 'static const EnonceRange ENONCES[] = {'
    vus = {}
    for fichier in sorted(dossier.glob('*/*.sql')):
        numero = re.match(r'(\d+)_\w+\.sql$', fichier.name)
        entete, _, sql = fichier.read_text(encoding='utf-8').partition('\n')
        if not numero or not entete.startswith('--'):
            sys.exit(f'{fichier}: number_name.sql with a first line "-- placeholders -> columns" expected')
        cle = (fichier.parent.name, int(numero[1]))
        if cle in vus:
            sys.exit(f'{fichier}: same number as {vus[cle]}')
        vus[cle] = fichier.name
        noms = ','.join(EMPLACEMENT.findall(re.sub(r'\{.*?\}', '', entete.partition('->')[0])))
        yield f'{{"{cle[0]}", {cle[1]}, "{noms}", {texte(sql)}}},'
    yield '};'


def schemas(dossier):
    yield 'struct ScriptRange { const char *genre; int version; const char *sql; };'
    yield 'static const ScriptRange SCRIPTS[] = {'
    for fichier in sorted(dossier.glob('*/*.sql'), key=lambda f: (f.parent.name, int(f.stem))):
        sql = fichier.read_text(encoding='utf-8')
        yield f'{{"{fichier.parent.name}", {fichier.stem}, {texte(sql)}}},'
    yield '};'


for lignes, sortie in ((enonces(Path(sys.argv[1])), sys.argv[3]), (schemas(Path(sys.argv[2])), sys.argv[4])):
    Path(sortie).write_text('\n'.join(lignes) + '\n', encoding='utf-8')
