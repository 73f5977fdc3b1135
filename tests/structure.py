#!/usr/bin/env python3
# The rules of docs/architecture.md that a machine can check: structure.py SOURCE_FOLDER WIDGET_HEADERS_FOLDER
import os
import re
import sys
from pathlib import Path

SANS_FENETRES = 'platform runtime querystores projects collection pictures charts results UExport maintenance'.split()
DOSSIERS = SANS_FENETRES + 'controls displaykit reporting moduleshell modules taskserver workbench tools dev'.split()
UN_PAR_PROGRAMME = ['TFormSERV', 'TFormSlave']

racine, fenetres = Path(sys.argv[1]), set(os.listdir(sys.argv[2]))
textes = '|'.join(nom.replace('.', '::') for fichier in racine.glob('resources/texts/**/*.textes')
                  for nom in re.findall(r'^([A-Za-z][\w.]*) +\d+\s*$', fichier.read_text('utf-8'), re.M))
place = re.compile(rf'(?<![\w:])({textes})\[\d+\]')


# The linker takes two global types of one name for the same, without a word.
def types_globaux(source):
    hors_espaces = re.sub(r'(?ms)^(inline )?namespace[^\n;]*\{$.*?^\}( // namespace[^\n]*)$', '', source)
    return re.findall(r'(?m)^(?:class|struct) (\w+)(?: final)?(?: : [^\n;]*)?$', hors_espaces)


fautes, types = [], {}
for rang, dossier in enumerate(DOSSIERS):
    interdits = DOSSIERS[rang + 1:] + ([] if dossier == 'dev' else ['tests'])
    for fichier in sorted((racine / dossier).rglob('*')):
        if fichier.suffix not in ('.cpp', '.h'):
            continue
        source = fichier.read_text('utf-8')
        for nom in types_globaux(source) if dossier != 'dev' else []:
            if nom not in UN_PAR_PROGRAMME and types.setdefault(nom, fichier) != fichier:
                fautes.append(f'{fichier.relative_to(racine)}: {types[nom].relative_to(racine)} has a type {nom} too')
        for numero, ligne in enumerate(source.split('\n'), 1):
            inclus = re.match(r'#include [<"](([^/>"]+)[^>"]*)', ligne)
            if inclus and inclus[2] in interdits:
                faute = f'{dossier}/ may not use {inclus[2]}/'
            elif inclus and dossier in SANS_FENETRES and inclus[2] in fenetres:
                faute = f'{dossier}/ knows no widgets'
            elif 'QSaveFile' in ligne:
                faute = 'files are replaced through platform/fichiers.h'
            elif place.search(ligne):
                faute = 'a text is called by its name'
            else:
                continue
            fautes.append(f'{fichier.relative_to(racine)}:{numero}: {faute}')
sys.exit('\n'.join(fautes) or None)
