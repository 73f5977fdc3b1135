// Prints the address of the suite's database, for psql and the like. Makes and starts the server when needed.

#include "querystores/ouvrirBase.h"

#include <QCoreApplication>
#include <QUrl>

#include <cstdio>

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    try {
        const ParamsConnexion params = ouvrirBase()->params();
        const auto code = [](const QString &texte) { return QUrl::toPercentEncoding(texte); };
        std::printf("postgresql://%s:%s@%s:%d/%s?sslmode=require%s\n", code(params.utilisateur).constData(),
                    code(params.motDePasse).constData(), code(params.hote).constData(), params.port,
                    code(params.base).constData(), params.relire ? "&channel_binding=require" : "");
    } catch (const Erreur &erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
}
