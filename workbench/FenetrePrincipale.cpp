#include "workbench/FenetrePrincipale.h"

#include "workbench/Korvel4.h"

FenetrePrincipale::FenetrePrincipale(Korvel4 &programme)
{
    TZeltoQuery q = programme.base->Open({"FenetrePrincipale", 1, "SELECT split_part(version(), ' ', 2)"});
    q.suivante();
    setText("La base de données répond (PostgreSQL " + q.texte(0) + ").");
    setWindowTitle(QCoreApplication::applicationName());
    setAlignment(Qt::AlignCenter);
    resize(1016, 715);
}

// The task server works on; only this program ends.
void FenetrePrincipale::closeEvent(QCloseEvent *)
{
    QCoreApplication::quit();
}
