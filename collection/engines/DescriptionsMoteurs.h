#pragma once

#include "collection/engines/MotifXPath.h"

#include <QHash>
#include <QList>
#include <QRegularExpression>
#include <QString>

#include <memory>

// How search engines are asked and their pages read. Engines whose pages look alike share a family.
// The code knows no engine by name: all of it stands in resources/moteurs.json, or in a newer file of the same form.
struct FamilleMoteurs
{
    QString nom;
    QString adresse; // first page, with [*MC*] and the engine's values; a leading "#" takes the accents off the keyword
    int charset = 0; // of the keyword in the address, as in CharsetParType; 0: plain form encoding
    QString motindex; // keyword of an index request, with [*SITE*]
    QList<std::pair<QByteArray, QByteArray>> entetes;
    int cout = 100;          // weight of one page in the family's pace
    bool relaisSeul = false; // refuses all but the relay

    MotifXPath bloc;                       // one result; inside it:
    MotifXPath lien, titre, affichee;      // address, title, displayed address
    bool afficheeSansChemin = false;       // what follows the displayed host is no path
    QRegularExpression redirection;        // finds the real address in a wrapped link
    bool redirectionBase64 = false;        // and how it is encoded there; else as in an address
    QRegularExpression exclus;             // whole addresses of the engine's search and advertisement links
    MotifXPath suivante;                   // link or form of the next page
    MotifXPath annonce, vide;              // announced count; mark of "no result"
    MotifXPath mur;                        // mark of a wall or challenge that nobody can answer here
    MotifXPath captcha;                    // form, and from there:
    MotifXPath captchaImage, captchaChamp; // picture, text field

    // For engines that give false answers of ordinary make.
    QString temoin;          // control keyword: it has several words, and results everywhere
    bool pertinence = false; // first pages must pass repondA()

    QString libelle() const { return nom.left(1).toUpper() + nom.mid(1); }
};

struct MoteurDecrit
{
    int id = -1;
    QString nom; // in the language of the interface: "nom", or "nomAnglais" where there is one
    std::shared_ptr<const FamilleMoteurs> famille; // none: an engine that other workers serve
    int pays = 0, langue = 0, type = 1;
    bool positions = false, backlinks = false, index = false;
    QHash<QString, QString> valeurs;

    // For Accept-Language: its value LANGUE, else by `langue`. Empty when neither tells.
    QByteArray codeLangue() const;
};

class DescriptionsMoteurs
{
public:
    // A damaged file is refused whole: the error names engine or family and field.
    explicit DescriptionsMoteurs(const QByteArray &json);

    int version() const { return m_version; }
    // Equal for the same file.
    const QByteArray &empreinte() const { return m_empreinte; }
    const QList<MoteurDecrit> &moteurs() const { return m_moteurs; }
    // nullptr for an engine that is not described.
    const MoteurDecrit *moteur(int id) const;

private:
    QByteArray m_empreinte;
    int m_version = 0;
    QList<MoteurDecrit> m_moteurs;
    QHash<int, qsizetype> m_parId;
};
