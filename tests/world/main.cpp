// The test world: plays the search engines and the other services on 127.0.0.1.
//
//     monde [port]        8099 unless told otherwise
//
//     /moteurs.json       descriptions of its search engines, for the machine setting URLMOTEURS
//     /attendu            positions that the project of `semer --monde` gets: engine, position, address
//     /journal            requests to the engines: time, engine, keyword, page
//     /regler?...         erreur=500&tous=5  captcha=1  inconnue=1  lenteur=40 (ms; 40s)  credits=5  raz=1
//     /vjx/               the relay, for the machine setting URLVJX; the captcha's text is 2718
//     /webtools/          competitors and keywords for a site, for the machine setting URLWEBTOOLS
#include "tests/world/Monde.h"

#include <QCoreApplication>
#include <QTextStream>

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    Monde monde;
    servirMoteurs(monde);
    servirWebtools(monde);
    const int port = argc > 1 ? QByteArray(argv[1]).toInt() : 8099;
    if (!monde.ecouter(quint16(port))) {
        QTextStream(stderr) << "Port " << port << " occupé\n";
        return 1;
    }
    QTextStream(stdout) << monde.adresse() << Qt::endl;
    return application.exec();
}
