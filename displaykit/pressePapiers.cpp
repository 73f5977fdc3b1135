#include "displaykit/pressePapiers.h"

#include "displaykit/TGraphiqueEcran.h"
#include "displaykit/tables/HtmlGrille.h"

#include <QAbstractNativeEventFilter>
#include <QClipboard>
#include <QEventLoop>
#include <QGuiApplication>
#include <QMimeData>
#include <QRegularExpression>
#include <QTextDocumentFragment>
#include <QTimer>

#include <xcb/xcb.h>

#include <cstdlib>
#include <cstring>
#include <memory>

// A line a row and tabs between the cells, as spreadsheets and editors take it. A cell over several columns keeps the
// next ones in their place.
static QString texteDuTableau(const QString &html)
{
    static const QRegularExpression rangee("<tr.*?</tr>", QRegularExpression::DotMatchesEverythingOption),
        cellule("<td(?: colspan=\"?(\\d+)\"?)?[^>]*>(.*?)</td>", QRegularExpression::DotMatchesEverythingOption);
    QStringList lignes;
    for (const QRegularExpressionMatch &ligne : rangee.globalMatch(html)) {
        QStringList textes;
        for (const QRegularExpressionMatch &trouvee : cellule.globalMatch(ligne.captured())) {
            const QString texte = trouvee.captured(2);
            const bool brut = !texte.contains(u'<') && !texte.contains(u'&');
            textes += (brut ? texte : QTextDocumentFragment::fromHtml(texte).toPlainText()).simplified();
            textes.resize(textes.size() + std::max(0, trouvee.captured(1).toInt() - 1));
        }
        lignes += textes.join(u'\t');
    }
    return lignes.join(u'\n');
}

void CopierHTMLFragment(const QString &html)
{
    auto *donnees = new QMimeData;
    // Without it some word processors read accents as Latin-1.
    donnees->setHtml(R"(<meta http-equiv="content-type" content="text/html; charset=utf-8">)" + html);
    donnees->setText(texteDuTableau(html));
    QGuiApplication::clipboard()->setMimeData(donnees);
}

void CopierTableau(const Grille &grille)
{
    CopierHTMLFragment(htmlGrille(grille));
}

void CopierGraphique(const TGraphiqueEcran &graphique)
{
    QGuiApplication::clipboard()->setImage(graphique.image());
}

namespace {
template<class T>
using Reponse = std::unique_ptr<T, decltype(&std::free)>;

// The manager tells the window that asked it when it has taken everything.
class FinDeTransfert : public QAbstractNativeEventFilter
{
public:
    FinDeTransfert(xcb_window_t fenetre, QEventLoop &attente) : m_fenetre(fenetre), m_attente(attente) {}

    bool nativeEventFilter(const QByteArray &, void *message, qintptr *) override
    {
        const auto *evenement = static_cast<xcb_generic_event_t *>(message);
        if ((evenement->response_type & 0x7f) != XCB_SELECTION_NOTIFY ||
            reinterpret_cast<const xcb_selection_notify_event_t *>(evenement)->requestor != m_fenetre)
            return false;
        m_attente.quit();
        return true;
    }

private:
    const xcb_window_t m_fenetre;
    QEventLoop &m_attente;
};
} // namespace

void ConserverPressePapiers()
{
    const auto *x11 = qGuiApp ? qGuiApp->nativeInterface<QNativeInterface::QX11Application>() : nullptr;
    if (!x11 || !QGuiApplication::clipboard()->ownsClipboard())
        return;
    xcb_connection_t *lien = x11->connection();
    const auto atome = [lien](const char *nom) {
        const Reponse<xcb_intern_atom_reply_t> reponse(
            xcb_intern_atom_reply(lien, xcb_intern_atom(lien, false, std::strlen(nom), nom), nullptr), std::free);
        return reponse ? reponse->atom : xcb_atom_t(XCB_ATOM_NONE);
    };
    const xcb_atom_t gestionnaire = atome("CLIPBOARD_MANAGER");
    const Reponse<xcb_get_selection_owner_reply_t> proprietaire(
        xcb_get_selection_owner_reply(lien, xcb_get_selection_owner(lien, gestionnaire), nullptr), std::free);
    if (!proprietaire || proprietaire->owner == XCB_NONE)
        return;

    const xcb_window_t fenetre = xcb_generate_id(lien);
    const xcb_screen_t *ecran = xcb_setup_roots_iterator(xcb_get_setup(lien)).data;
    xcb_create_window(lien, XCB_COPY_FROM_PARENT, fenetre, ecran->root, 0, 0, 1, 1, 0, XCB_WINDOW_CLASS_INPUT_OUTPUT,
                      XCB_COPY_FROM_PARENT, 0, nullptr);
    QEventLoop attente; // Qt answers the manager's questions from it
    FinDeTransfert filtre(fenetre, attente);
    qGuiApp->installNativeEventFilter(&filtre);
    xcb_convert_selection(lien, fenetre, gestionnaire, atome("SAVE_TARGETS"), atome("KORVEL_COPIE"), XCB_CURRENT_TIME);
    xcb_flush(lien);
    QTimer::singleShot(1000, &attente, &QEventLoop::quit);
    attente.exec(QEventLoop::ExcludeUserInputEvents | QEventLoop::ExcludeSocketNotifiers);
    qGuiApp->removeNativeEventFilter(&filtre);
    xcb_destroy_window(lien, fenetre);
    xcb_flush(lien);
}
