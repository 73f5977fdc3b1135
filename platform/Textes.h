#pragma once

#include <QList>
#include <QString>

#include <span>

// The texts of the interface, in French and English. They stand in resources/texts/; the build
// makes a header of each file there:
//
//   #include "resources/texts/VariableTexteCommunes.h"
//   bouton->setText(TexteBoutons::annuler());                        // a named slot of an array
//   titre->setText(NomModulePerf());                                 // a text of its own
//   label->setText(remplirHTML(Textes::doublon(), {{"NOM", nom}}));  // its placeholders filled
//
// A placeholder [*ADRESSE_...*] is filled here, by the machine's setting of that name. A link whose
// address is not set keeps its text and leads nowhere.
// Names with a dot lie in a namespace: VariableText.Tops is VariableText::Tops.

// Once, at program start and before any other thread: "en-GB" for English, all else is French.
void choisirLangue(const QString &code);
bool langueAnglaise();

struct Remplacement
{
    Remplacement(const QString &nom, const QString &valeur) : nom(nom), valeur(valeur) {}
    Remplacement(const QString &nom, qint64 valeur) : nom(nom), valeur(QString::number(valeur)) {}
    QString nom, valeur;
};

// Replaces every [*NAME*] that has a value, in one pass: values are not read again.
QString remplir(const QString &texte, const QList<Remplacement> &valeurs);
// The same for a text shown as HTML: the values are escaped.
QString remplirHTML(const QString &texte, const QList<Remplacement> &valeurs);

struct TexteBilingue
{
    template<size_t N, size_t M>
    constexpr TexteBilingue(const char16_t (&francais)[N], const char16_t (&anglais)[M], int code, bool adresse)
        : texte{francais, anglais}, taille{N - 1, M - 1}, code(code), adresse(adresse)
    {
    }
    const char16_t *texte[2];
    int taille[2];
    int code;
    bool adresse; // the text holds [*ADRESSE_...*]
};

class TableauTextes
{
public:
    constexpr TableauTextes(const TexteBilingue *textes, int taille) : textes(textes), nombre(taille) {}

    int taille() const { return nombre; }
    // Empty for a slot without a text.
    QString operator[](int place) const;

protected:
    const TexteBilingue *textes;
    int nombre;
};

class Texte : public TableauTextes
{
public:
    using TableauTextes::TableauTextes;
    QString operator()() const { return (*this)[0]; }
};

// Rows of a code and a label, such as TabPays. Their order is that of the screens.
class TableCodes : public TableauTextes
{
public:
    using TableauTextes::TableauTextes;
    int code(int ligne) const { return ligne >= 0 && ligne < nombre ? textes[ligne].code : -1; }
    // Empty for an unknown code.
    QString libelle(int code) const;
};

// Every array and text by name, for those who show or check them all.
struct EntreeTextes
{
    const char *fichier;
    const char *nom;
    const TableauTextes *textes;
};
std::span<const EntreeTextes> tousLesTextes();
