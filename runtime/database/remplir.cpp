#include "runtime/database/remplir.h"

#include "platform/Erreur.h"

#include <cmath>

namespace {
// A text as an SQL literal. Backslashes are doubled in the E form, so the result doesn't depend on the
// session's standard_conforming_strings. NUL can't be stored and is dropped.
QByteArray litteral(const QString &texte)
{
    QByteArray octets = texte.toUtf8();
    octets.replace('\0', "");
    octets.replace('\'', "''");
    if (!octets.contains('\\'))
        return "'" + octets + "'";
    octets.replace('\\', "\\\\");
    return " E'" + octets + "'";
}

QByteArray nombre(double valeur)
{
    if (std::isfinite(valeur))
        return QByteArray::number(valeur, 'g', 17);
    return std::isnan(valeur) ? "'NaN'::float8" : valeur > 0 ? "'Infinity'::float8" : "'-Infinity'::float8";
}

// "x-[*N*]" with -1 would open a comment.
QByteArray entreParentheses(const QByteArray &nombre)
{
    return nombre.startsWith('-') ? "(" + nombre + ")" : nombre;
}

// How a value is written where SQL expects an expression.
struct Expression
{
    QByteArray operator()(std::monostate) const { return "NULL"; }
    QByteArray operator()(qint64 v) const { return entreParentheses(QByteArray::number(v)); }
    QByteArray operator()(double v) const { return entreParentheses(nombre(v)); }
    QByteArray operator()(bool v) const { return v ? "true" : "false"; }
    QByteArray operator()(const QString &v) const { return litteral(v); }
    QByteArray operator()(const QByteArray &v) const { return "'\\x" + v.toHex() + "'::bytea"; }
    QByteArray operator()(const QDateTime &v) const
    {
        return v.isValid() ? "'" + v.toString("yyyy-MM-dd HH:mm:ss.zzz").toLatin1() + "'::timestamp" : "NULL";
    }
    QByteArray operator()(const QList<qint64> &v) const
    {
        QByteArray liste;
        for (qint64 n : v)
            liste += (liste.isEmpty() ? "" : ",") + QByteArray::number(n);
        return "'{" + liste + "}'::bigint[]";
    }
    QByteArray operator()(const QStringList &v) const
    {
        QByteArray liste;
        for (const QString &t : v)
            liste += (liste.isEmpty() ? "" : ",") + litteral(t);
        return "ARRAY[" + liste + "]::text[]";
    }
    QByteArray operator()(const Valeurs::Fragment &) const { return {}; } // pasted by Remplissage
};

class Remplissage
{
public:
    Remplissage(const Enonce &enonce, const QString &cleNoms) : m_enonce(enonce), m_cleNoms(cleNoms) {}

    void ecrire(const QString &sql, const QList<const Valeurs *> &portee)
    {
        if (++m_profondeur > 20)
            echec("fragment sans fin");
        qsizetype lu = 0;
        for (qsizetype debut; (debut = sql.indexOf(u"[*", lu)) >= 0;) {
            const qsizetype fin = sql.indexOf(u"*]", debut);
            if (fin < 0)
                break;
            copier(QStringView(sql).mid(lu, debut - lu));
            placer(QStringView(sql).mid(debut + 2, fin - debut - 2), portee);
            lu = fin + 2;
        }
        copier(QStringView(sql).mid(lu));
        --m_profondeur;
    }

    QByteArray sql;
    QList<const void *> servies;

private:
    // Where the text stands: it decides how a value is written.
    enum Lieu { Code, Nom, Litteral, LitteralE, Corps, Ligne, Bloc };

    [[noreturn]] void echec(const QString &texte) const
    {
        throw Erreur(QString("%1 %2 : %3").arg(m_enonce.magasin).arg(m_enonce.numero).arg(texte));
    }

    void copier(QStringView texte)
    {
        const QByteArray octets = texte.toUtf8();
        const qsizetype taille = octets.size();
        for (qsizetype i = 0; i < taille; ++i) {
            const char c = octets[i], suivant = i + 1 < taille ? octets[i + 1] : '\0';
            switch (m_lieu) {
            case Code:
                if (c == '"')
                    m_lieu = Nom;
                else if (c == '\'')
                    m_lieu = i > 0 && (octets[i - 1] | 32) == 'e' && (i == 1 || !isalnum(uchar(octets[i - 2])))
                                 ? LitteralE
                                 : Litteral;
                else if (c == '-' && suivant == '-')
                    m_lieu = Ligne;
                else if (c == '/' && suivant == '*')
                    m_lieu = Bloc;
                else if (c == '$') {
                    qsizetype fin = i + 1;
                    while (fin < taille && (isalpha(uchar(octets[fin])) || octets[fin] == '_'))
                        ++fin;
                    if (fin < taille && octets[fin] == '$') {
                        m_corps = octets.mid(i, fin + 1 - i);
                        m_lieu = Corps;
                        i = fin;
                    }
                }
                break;
            case Nom:
                if (c == '"')
                    m_lieu = Code;
                break;
            case LitteralE:
                if (c == '\\')
                    ++i;
                [[fallthrough]];
            case Litteral:
                if (c == '\'' && suivant == '\'')
                    ++i;
                else if (c == '\'')
                    m_lieu = Code;
                break;
            case Corps:
                if (c == '$' && QByteArrayView(octets).sliced(i).startsWith(m_corps)) {
                    i += m_corps.size() - 1;
                    m_lieu = Code;
                }
                break;
            case Ligne:
                if (c == '\n')
                    m_lieu = Code;
                break;
            case Bloc:
                if (c == '*' && suivant == '/')
                    m_lieu = Code;
                break;
            }
        }
        sql += octets;
    }

    void placer(QStringView nom, const QList<const Valeurs *> &portee)
    {
        const Valeurs::Valeur *valeur = nullptr;
        qsizetype rang = portee.size();
        while (!valeur && rang > 0)
            valeur = portee[--rang]->chercher(nom);
        if (!valeur) {
            if (nom != u"CLE")
                echec(QString("valeur absente pour %1").arg(nom));
            sql += litteral(m_cleNoms);
            return;
        }
        servies.append(valeur);
        if (const auto *fragment = std::get_if<Valeurs::Fragment>(valeur)) {
            for (const Valeurs::Morceau &morceau : *fragment) {
                auto interieure = portee.first(rang + 1);
                if (morceau.valeurs)
                    interieure.append(morceau.valeurs.get());
                ecrire(morceau.sql, interieure);
            }
            return;
        }
        if (m_lieu == Code)
            sql += std::visit(Expression(), *valeur);
        else if (m_lieu != Ligne && m_lieu != Bloc)
            sql += dansUnTexte(nom, *valeur);
    }

    // Inside a name, a literal or a function's body only the bare value is written.
    QByteArray dansUnTexte(QStringView nom, const Valeurs::Valeur &valeur) const
    {
        if (const auto *entier = std::get_if<qint64>(&valeur))
            return QByteArray::number(*entier);
        const auto *texte = std::get_if<QString>(&valeur);
        if (!texte || m_lieu == Corps)
            echec(QString("%1 ne peut pas se trouver dans un texte").arg(nom));
        QByteArray octets = texte->toUtf8();
        octets.replace('\0', "");
        if (m_lieu == Nom)
            return octets.replace('"', "\"\"");
        if (m_lieu == LitteralE)
            octets.replace('\\', "\\\\");
        return octets.replace('\'', "''");
    }

    const Enonce &m_enonce;
    const QString &m_cleNoms;
    Lieu m_lieu = Code;
    QByteArray m_corps; // what closes the function body, such as $$
    int m_profondeur = 0;
};
} // namespace

QByteArray remplir(const Enonce &enonce, const Valeurs &valeurs, const QString &cleNoms)
{
    Remplissage remplissage(enonce, cleNoms);
    remplissage.ecrire(enonce.sql, {&valeurs});
    for (const auto &[nom, valeur] : valeurs)
        if (!remplissage.servies.contains(&valeur) && !enonce.emplacements.split(',').contains(nom.toLatin1()))
            throw Erreur(
                QString("%1 %2 : valeur sans emplacement : %3").arg(enonce.magasin).arg(enonce.numero).arg(nom));
    return remplissage.sql;
}
