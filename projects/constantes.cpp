#include "projects/constantes.h"

namespace {
struct Codes
{
    Genre genre;
    const char *profil;
    const char *tache;
    const char *modele;
    int indiceModele;
};
constexpr Codes CODES[] = {
    {Genre::POS, "POS", "PO", "POS", 0},    {Genre::LEAD, "LEAD", "AC", "LEAD", 2}, {Genre::NOT, "NOT", "BL", "NOT", 1},
    {Genre::PRES, "PRES", "IN", "PRES", 4}, {Genre::ANS, "ANS", "AS", "SITE", 3},   {Genre::GA, "", "GA", "", 0},
};

const Codes *chercher(Genre genre)
{
    for (const Codes &ligne : CODES)
        if (ligne.genre == genre)
            return &ligne;
    return nullptr;
}
} // namespace

Genre genreProfil(const QString &typ)
{
    const QString code = typ.trimmed(); // the column pads its codes with blanks
    for (const Codes &ligne : CODES)
        if (code == ligne.profil)
            return ligne.genre == Genre::GA ? Genre::POS : ligne.genre;
    return Genre::POS;
}

QString codeProfil(Genre genre)
{
    const Codes *ligne = chercher(genre);
    return ligne ? ligne->profil : "";
}

Genre TypeRapportVersIndex(const QString &code)
{
    for (const Codes &ligne : CODES)
        if (code == ligne.tache)
            return ligne.genre;
    return Genre::SERVEUR;
}

QString codeTache(Genre genre)
{
    const Codes *ligne = chercher(genre);
    return ligne ? ligne->tache : "";
}

QString codeTacheServeur(int profil)
{
    static constexpr const char *CODES_SERVEUR[] = {"GA", "SVA", "SVM", "RST", "NTA", "NTM", "VCA", "VCM", "GWT"};
    return profil <= -1 && profil >= -9 ? CODES_SERVEUR[-1 - profil] : "";
}

QString typeModele(Genre genre)
{
    const Codes *ligne = chercher(genre);
    return ligne ? ligne->modele : "";
}

int indiceModele(Genre genre)
{
    const Codes *ligne = chercher(genre);
    return ligne ? ligne->indiceModele : 0;
}
