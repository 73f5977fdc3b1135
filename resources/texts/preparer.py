#!/usr/bin/env python3
# Checks the text files and writes, for each, a header and a source of the same name.
#
#   preparer.py OUTPUT_FOLDER FILE.textes...
#
# README.md describes the files. A fault stops the build and names file and line.
import re
import sys
from pathlib import Path

CITE = r'"(?:\\["\\rn]|[^"\\])*"'
LIGNE = re.compile(rf'([A-Za-z][\w.]*|\d+)(?: +(\d+))?(?: +([A-Za-z]\w*))?(?: +({CITE}))?(?: +({CITE}))? *')
CHAMP = re.compile(r'\[\*[^*]*\*\]')

fautes = []


class Tableau:
    """An array or a code/label table (slots: place -> code, French, English) or a single text (slot 0)."""

    def __init__(self, nom, taille):
        self.nom, self.taille, self.places = nom, taille, {}
        self.noms = {}  # name of a slot -> place

    @property
    def type(self):
        if self.taille is None:
            return 'Texte'
        return 'TableCodes' if any(code for code, _, _ in self.places.values()) else 'TableauTextes'


def lire(fichier, connus):
    tableaux = []

    def faute(texte):
        fautes.append(f'{fichier}:{numero}: error: {texte}')

    for numero, ligne in enumerate(fichier.read_text('utf-8').split('\n'), 1):
        if not ligne.strip() or ligne.startswith('#'):
            continue
        lu = LIGNE.fullmatch(ligne)
        if not lu:
            faute('this line is neither a text nor an array')
            continue
        nom, nombre, nom_place, francais, anglais = lu.groups()
        if francais and not anglais:
            faute('this text has no English')
        elif francais and set(CHAMP.findall(francais)) != set(CHAMP.findall(anglais)):
            ecart = sorted(set(CHAMP.findall(francais)) ^ set(CHAMP.findall(anglais)))
            faute(f'French and English differ in their placeholders: {" ".join(ecart)}')
        if not nom.isdigit():
            if nom in connus:
                faute(f'{nom} already stands in {connus[nom]}')
            if nom_place or (nombre is None) == (francais is None):
                faute(f'{nom} needs either a slot count or a text')
                continue
            connus[nom] = f'{fichier}:{numero}'
            tableaux.append(Tableau(nom, nombre and int(nombre)))
            if francais:
                tableaux[-1].places[0] = None, francais, anglais
            continue
        place = int(nom)
        if not tableaux or tableaux[-1].taille is None:
            faute('a slot without an array above it')
        elif place in tableaux[-1].places:
            faute(f'slot {place} of {tableaux[-1].nom} stands twice')
        elif place >= tableaux[-1].taille:
            faute(f'{tableaux[-1].nom} has {tableaux[-1].taille} slots, numbered from 0')
        elif not francais:
            faute(f'slot {place} has no text')
        elif nom_place in tableaux[-1].noms:
            faute(f'two slots of {tableaux[-1].nom} are named {nom_place}')
        else:
            tableaux[-1].places[place] = nombre, francais, anglais
            if nom_place:
                tableaux[-1].noms[nom_place] = place
    return tableaux


def declarer(tableau, modele):
    """The declaration or definition of a name, inside its namespace when the name has a dot."""
    *espace, nom = tableau.nom.split('.')
    ligne = modele.replace('NOM', nom)
    return f'namespace {"::".join(espace)} {{ {ligne} }}' if espace else ligne


def nommer(tableau):
    """The getters of the named slots. Their class bears the array's own name: C++ tells X::nom() from X[n]."""
    objet = '::' + tableau.nom.replace('.', '::')
    lectures = ''.join(f'\n  static QString {nom}() {{ return {objet}[{place}]; }}' for nom, place in tableau.noms.items())
    return declarer(tableau, 'struct NOM {LECTURES\n};').replace('LECTURES', lectures)


def ecrire(fichier, lignes):
    """An unchanged file keeps its date, so that nothing is compiled again for it."""
    texte = '\n'.join(lignes) + '\n'
    if not fichier.exists() or fichier.read_text('utf-8') != texte:
        fichier.parent.mkdir(parents=True, exist_ok=True)
        fichier.write_text(texte, 'utf-8')


sortie, *fichiers = map(Path, sys.argv[1:])
connus, entetes, registre = {}, [], []
for fichier in fichiers:
    tableaux = lire(fichier, connus)
    unite = f'resources/texts/{"screens/" if fichier.parent.name == "screens" else ""}{fichier.stem}'
    entetes.append(f'#include "{unite}.h"')
    entete, source = ['#pragma once', '#include "platform/Textes.h"'], [entetes[-1]]
    for rang, tableau in enumerate(tableaux):
        taille = tableau.taille if tableau.taille is not None else 1
        entete.append(declarer(tableau, f'extern const {tableau.type} NOM;'))
        if tableau.noms:
            entete.append(nommer(tableau))
        source.append(f'static constexpr TexteBilingue t{rang}[] = {{')
        for place in range(taille or 1):
            code, francais, anglais = tableau.places.get(place, (None, '""', '""'))
            adresse = 'true' if '[*ADRESSE_' in francais else 'false'
            source.append(f'  {{u{francais}, u{anglais}, {int(code or 0)}, {adresse}}},')
        source += ['};', declarer(tableau, f'constinit const {tableau.type} NOM{{t{rang}, {taille}}};')]
        registre.append(f'  {{"{fichier.stem}", "{tableau.nom}", &{tableau.nom.replace(".", "::")}}},')
    if not fautes:
        ecrire(sortie / f'{unite}.h', entete)
        ecrire(sortie / f'{unite}.cpp', source)
if fautes:
    sys.exit('\n'.join(fautes))
ecrire(sortie / 'resources/texts/tousLesTextes.cpp',
       [*entetes, 'static constexpr EntreeTextes registre[] = {', *registre, '};',
        'std::span<const EntreeTextes> tousLesTextes() { return registre; }'])
