#include "dev/galerie/FenetreGalerie.h"
#include "dev/galerie/Galerie.h"
#include "dev/galerie/planche.h"

#include "controls/TApplicationKorvel.h"
#include "platform/Textes.h"

#include <QCommandLineParser>
#include <QDir>
#include <QTextStream>

namespace {

// Every page as a picture named after it.
int capturer(const QString &dossier)
{
    if (!QDir().mkpath(dossier)) {
        QTextStream(stderr) << "galerie: " << dossier << " can't be created\n";
        return 1;
    }
    for (const PageGalerie *page : PageGalerie::toutes()) {
        const std::unique_ptr<QWidget> widget(page->construire());
        widget->ensurePolished();
        QSize taille = widget->sizeHint().expandedTo(widget->minimumSize()).boundedTo(widget->maximumSize());
        if (widget->hasHeightForWidth())
            taille.setHeight(widget->heightForWidth(taille.width()));
        widget->resize(taille);
        const QString fichier = QDir(dossier).filePath(page->nom + QLatin1String(".png"));
        if (!widget->grab().save(fichier)) {
            QTextStream(stderr) << "galerie: " << fichier << " can't be written\n";
            return 1;
        }
    }
    return 0;
}

// These options work without a display.
bool sansEcran(int argc, char **argv)
{
    for (int i = 1; i < argc; ++i)
        if (QByteArray(argv[i]).startsWith("--captures") || QByteArray(argv[i]).startsWith("--planche"))
            return true;
    return false;
}

} // namespace

int main(int argc, char **argv)
{
    if (sansEcran(argc, argv))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    TApplicationKorvel application(argc, argv, true);

    QCommandLineParser options;
    options.addHelpOption();
    options.addOption(
        {QStringLiteral("captures"), QStringLiteral("Writes every page into this folder."), QStringLiteral("folder")});
    options.addOption(
        {QStringLiteral("planche"), QStringLiteral("Writes all pictures into this file."), QStringLiteral("file")});
    options.addOption({QStringLiteral("langue"), QStringLiteral("Language of the texts."), QStringLiteral("code"),
                       QStringLiteral("fr-FR")});
    options.addPositionalArgument(QStringLiteral("page"), QStringLiteral("The page to show first."),
                                  QStringLiteral("[page]"));
    options.process(application);

    choisirLangue(options.value(QStringLiteral("langue")));
    if (options.isSet(QStringLiteral("planche"))) {
        const QString fichier = options.value(QStringLiteral("planche"));
        if (dessinerPlanche().save(fichier))
            return 0;
        QTextStream(stderr) << "galerie: " << fichier << " can't be written\n";
        return 1;
    }
    if (options.isSet(QStringLiteral("captures")))
        return capturer(options.value(QStringLiteral("captures")));

    FenetreGalerie fenetre;
    if (!options.positionalArguments().isEmpty())
        fenetre.montrer(options.positionalArguments().first());
    fenetre.show();
    return application.exec();
}
