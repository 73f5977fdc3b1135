#pragma once

#include <QString>
#include <QStringList>

#include <memory>
#include <vector>

struct _xmlXPathCompExpr;
struct _xmlNode;
struct _xmlDoc;

// A page as libxml2 reads it: broken HTML included.
class DocumentHTML
{
public:
    explicit DocumentHTML(const QString &page);
    _xmlNode *racine() const;

private:
    std::shared_ptr<_xmlDoc> m_document;
};

// A compiled XPath 1.0 expression; a default one finds nothing.
class MotifXPath
{
public:
    MotifXPath() = default;
    // Throws when it doesn't compile, and when it names a function that doesn't exist or a variable.
    explicit MotifXPath(const QString &expression);

    explicit operator bool() const { return m_motif != nullptr; }
    // Elements and attributes in the page's order.
    std::vector<_xmlNode *> noeuds(_xmlNode *contexte) const;
    _xmlNode *premier(_xmlNode *contexte) const;
    // Text of the first match, or of an expression that gives a text; blanks are run together.
    QString texte(_xmlNode *contexte) const;

private:
    std::shared_ptr<_xmlXPathCompExpr> m_motif;
};

QString texteNoeud(_xmlNode *noeud);
// Empty when the element has no such attribute.
QString attribut(_xmlNode *element, const char *nom);
