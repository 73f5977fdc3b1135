#pragma once

#include <QPoint>
#include <QStringList>

#include <functional>

// Handles events until the condition holds, for a long time if need be. Then it throws, with `quoi`.
void attendre(const QString &quoi, const std::function<bool()> &condition);

// Works with one program as a person does: he reads what its windows paint (lecteur/), and uses the mouse and the keys
// of the X server. Whatever he waits for in vain throws, with all that he saw.
class Utilisateur
{
public:
    struct Texte
    {
        QString texte, fenetre;
        QPoint milieu; // in the window
        bool operator==(const Texte &) const = default;
    };

    struct Clic
    {
        Clic(const QString &texte, QPoint ecart = {}, int rang = 0) : texte(texte), ecart(ecart), rang(rang) {}
        Clic(const char *texte) : texte(texte) {}
        QString texte;
        QPoint ecart; // from its middle
        int rang = 0; // among those of that text, in the order of painting
    };

    // The programs that start afterwards can be read. Their sockets lie in that folder.
    static void preparer(const QString &dossier);

    explicit Utilisateur(const QString &programme) : m_programme(programme) {}

    // Texts are whole; a "*" in one stands for anything.
    bool voit(const QString &texte) const;
    bool voitSuite(const QStringList &textes) const; // they follow each other, as the cells of a row do
    // Waits until the text shows and keeps its place.
    Texte voir(const QString &texte) const;
    void voirSuite(const QStringList &textes) const;
    // Clicks through a menu, or on one text, and waits for the effect. Where that doesn't come for long, because a
    // click got lost or the menu closed, he goes on from the last text that he still sees.
    void cliquer(const QList<Clic> &chemin, const std::function<bool()> &effet) const;
    void cliquer(const QList<Clic> &chemin, const QString &ensuite) const;
    // Replaces what an edit box holds. Letters that the keyboard lacks, such as accented ones, may get lost.
    void saisir(const Clic &champ, const QString &saisie) const;

    QList<Texte> lire() const;

private:
    void attendreEcran(const QString &quoi, const std::function<bool()> &condition) const;

    const QString m_programme;
};
