#include "modules/ranktracker/periodes.h"

#include "platform/Textes.h"
#include "resources/texts/VariableText.h"

QList<std::pair<QString, int>> periodes()
{
    QList<std::pair<QString, int>> liste{{VariableText::Libelles::toutAfficher(), -1}};
    for (int mois : {24, 12, 6, 3})
        liste.append({remplir(VariableText::Libelles::derniersMois(), {{"NB", mois}}), mois});
    liste.append({VariableText::Libelles::dernierMois(), 1});
    return liste;
}
