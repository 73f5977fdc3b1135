#include "platform/docking/x11.h"

#include <QGuiApplication>
#include <QWindow>

#include <cstdlib>
#include <cstring>
#include <memory>

#include <sys/uio.h>
#include <xcb/xcb.h>
#include <xcb/xcbext.h>

namespace x11 {
namespace {

template<class T>
using Reponse = std::unique_ptr<T, decltype(&std::free)>;

template<class T>
Reponse<T> reponse(T *donnees)
{
    return {donnees, &std::free};
}

xcb_connection_t *connexion()
{
    auto *x = qApp->nativeInterface<QNativeInterface::QX11Application>();
    return x ? x->connection() : nullptr;
}

xcb_atom_t atome(xcb_connection_t *c, const QByteArray &nom)
{
    static QHash<QByteArray, xcb_atom_t> connus;
    xcb_atom_t &atome = connus[nom];
    if (atome)
        return atome;
    const auto r =
        reponse(xcb_intern_atom_reply(c, xcb_intern_atom(c, false, uint16_t(nom.size()), nom.constData()), nullptr));
    return atome = r ? r->atom : xcb_atom_t(XCB_ATOM_NONE);
}

xcb_window_t racine(xcb_connection_t *c)
{
    return xcb_setup_roots_iterator(xcb_get_setup(c)).data->root;
}

// Where a pixel has its red, green and blue. Null where it has none, but the number of a colour.
const xcb_visualtype_t *couleursDe(xcb_connection_t *c, xcb_visualid_t visuel)
{
    const xcb_screen_t *ecran = xcb_setup_roots_iterator(xcb_get_setup(c)).data;
    for (auto p = xcb_screen_allowed_depths_iterator(ecran); p.rem; xcb_depth_next(&p))
        for (auto v = xcb_depth_visuals_iterator(p.data); v.rem; xcb_visualtype_next(&v))
            if (v.data->visual_id == visuel)
                return v.data->red_mask ? v.data : nullptr;
    return nullptr;
}

// Numbers that the suite's programs tell each other on the root window.
const QByteArray PRESSION = "_KORVEL_PRESSION", ACTION = "_KORVEL_ACTION";

void ecrire(const QByteArray &nom, const QList<uint32_t> &nombres)
{
    xcb_connection_t *c = connexion();
    if (!c)
        return;
    xcb_change_property(c, XCB_PROP_MODE_REPLACE, racine(c), atome(c, nom), XCB_ATOM_CARDINAL, 32,
                        uint32_t(nombres.size()), nombres.constData());
    xcb_flush(c);
}

QList<uint32_t> lire(const QByteArray &nom, xcb_atom_t genre)
{
    xcb_connection_t *c = connexion();
    if (!c)
        return {};
    const auto demande = xcb_get_property(c, false, racine(c), atome(c, nom), genre, 0, 10'000);
    const auto r = reponse(xcb_get_property_reply(c, demande, nullptr));
    if (!r || r->format != 32)
        return {};
    const auto *nombres = static_cast<const uint32_t *>(xcb_get_property_value(r.get()));
    return {nombres, nombres + xcb_get_property_value_length(r.get()) / 4};
}

QList<uint32_t> lireNombres(const QByteArray &nom, qsizetype nombre)
{
    QList<uint32_t> nombres = lire(nom, XCB_ATOM_CARDINAL);
    nombres.resize(nombre);
    return nombres;
}

// As a window manager expects it.
template<class T>
void demander(xcb_connection_t *c, const T &demande)
{
    static_assert(sizeof(T) <= 32);
    char evenement[32] = {}; // the size of every event
    std::memcpy(evenement, &demande, sizeof(T));
    xcb_send_event(c, false, racine(c), XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY | XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT,
                   evenement);
    xcb_flush(c);
}

// 0 when it can't be had. The server only tells the time with an event, and Qt would take that: so it is asked on a
// connection of its own.
xcb_timestamp_t heureServeur()
{
    if (!disponible())
        return 0;
    const std::unique_ptr<xcb_connection_t, decltype(&xcb_disconnect)> c(xcb_connect(nullptr, nullptr),
                                                                         &xcb_disconnect);
    if (xcb_connection_has_error(c.get()))
        return 0;
    const xcb_window_t fenetre = xcb_generate_id(c.get());
    const uint32_t evenements = XCB_EVENT_MASK_PROPERTY_CHANGE;
    xcb_create_window(c.get(), 0, fenetre, racine(c.get()), 0, 0, 1, 1, 0, XCB_WINDOW_CLASS_INPUT_ONLY, 0,
                      XCB_CW_EVENT_MASK, &evenements);
    xcb_change_property(c.get(), XCB_PROP_MODE_APPEND, fenetre, XCB_ATOM_WM_NAME, XCB_ATOM_STRING, 8, 0, nullptr);
    xcb_flush(c.get());
    while (const auto evenement = reponse(xcb_wait_for_event(c.get())))
        if ((evenement->response_type & 0x7f) == XCB_PROPERTY_NOTIFY)
            return reinterpret_cast<const xcb_property_notify_event_t *>(evenement.get())->time;
    return 0;
}

xcb_extension_t extensionClavier{"XKEYBOARD", 0};

// Null where the server lacks it or hides it, as from programs of `ssh -X`: a request of it would cut the connection.
const xcb_query_extension_reply_t *clavierEtendu(xcb_connection_t *c)
{
    const xcb_query_extension_reply_t *etat = xcb_get_extension_data(c, &extensionClavier);
    return etat && etat->present ? etat : nullptr;
}

// A reserved key comes as if the first layout were in use, unless a program asks for the truth.
void demanderDisposition(xcb_connection_t *c)
{
    if (!clavierEtendu(c))
        return;
    constexpr uint32_t PRISES = 10; // two of the flags that a program has
    struct
    {
        uint8_t majeur, mineur;
        uint16_t longueur, clavier, vide;
        uint32_t changes, valeurs, reste[3];
    } demande = {0, 0, 0, 0x100, 0, PRISES, PRISES, {}};
    iovec morceaux[4] = {{}, {}, {&demande, sizeof demande}, {}}; // the first two are xcb's
    const xcb_protocol_request_t genre{2, &extensionClavier, 21, false};
    xcb_discard_reply(c, xcb_send_request(c, XCB_REQUEST_CHECKED, morceaux + 2, &genre));
}

} // namespace

bool disponible()
{
    return connexion();
}

QSize taille(WId fenetre)
{
    xcb_connection_t *c = connexion();
    if (!c)
        return {};
    const auto r = reponse(xcb_get_geometry_reply(c, xcb_get_geometry(c, xcb_window_t(fenetre)), nullptr));
    return r ? QSize(r->width, r->height) : QSize();
}

WId clavier()
{
    xcb_connection_t *c = connexion();
    if (!c)
        return 0;
    const auto r = reponse(xcb_get_input_focus_reply(c, xcb_get_input_focus(c), nullptr));
    return r && r->focus > XCB_INPUT_FOCUS_POINTER_ROOT ? r->focus : 0;
}

void donnerClavier(WId fenetre)
{
    xcb_connection_t *c = connexion();
    if (!c)
        return;
    // The server refuses to move the keys on at an earlier time than this: so whoever brings a window to the front next
    // has to name it, not that of the click before.
    const xcb_timestamp_t heure = heureServeur();
    if (heure)
        noterAction(heure);
    // It may be hidden or gone by now: that error is nobody's concern.
    const auto envoi = xcb_set_input_focus_checked(c, XCB_INPUT_FOCUS_PARENT, xcb_window_t(fenetre), heure);
    xcb_discard_reply(c, envoi.sequence);
    xcb_flush(c);
}

bool recoitClavier(const void *evenement, WId fenetre)
{
    const auto *focus = static_cast<const xcb_focus_in_event_t *>(evenement);
    return (focus->response_type & 0x7f) == XCB_FOCUS_IN && focus->event == fenetre &&
           focus->detail != XCB_NOTIFY_DETAIL_POINTER;
}

bool contient(WId ancetre, WId fenetre)
{
    xcb_connection_t *c = connexion();
    while (c && fenetre && fenetre != ancetre) {
        const auto r = reponse(xcb_query_tree_reply(c, xcb_query_tree(c, xcb_window_t(fenetre)), nullptr));
        fenetre = r ? r->parent : 0;
    }
    return fenetre && fenetre == ancetre;
}

void masquer(WId fenetre)
{
    xcb_connection_t *c = connexion();
    if (!c)
        return;
    xcb_discard_reply(c, xcb_unmap_window_checked(c, xcb_window_t(fenetre)).sequence);
    xcb_flush(c);
}

void garderImage(WId fenetre)
{
    xcb_connection_t *c = connexion();
    if (!c)
        return;
    const uint32_t toujours = XCB_BACKING_STORE_WHEN_MAPPED;
    xcb_discard_reply(
        c, xcb_change_window_attributes_checked(c, xcb_window_t(fenetre), XCB_CW_BACKING_STORE, &toujours).sequence);
}

QList<Ancree> ancrees(WId fenetre)
{
    xcb_connection_t *c = connexion();
    const auto arbre =
        reponse(c ? xcb_query_tree_reply(c, xcb_query_tree(c, xcb_window_t(fenetre)), nullptr) : nullptr);
    QList<Ancree> trouvees;
    for (int i = 0; arbre && i < xcb_query_tree_children_length(arbre.get()); ++i) {
        const xcb_window_t enfant = xcb_query_tree_children(arbre.get())[i];
        const auto demandePlace = xcb_get_geometry(c, enfant);
        const auto attributs =
            reponse(xcb_get_window_attributes_reply(c, xcb_get_window_attributes(c, enfant), nullptr));
        const auto place = reponse(xcb_get_geometry_reply(c, demandePlace, nullptr));
        if (place && attributs && attributs->map_state == XCB_MAP_STATE_VIEWABLE)
            trouvees << Ancree{enfant, {place->x, place->y, place->width, place->height}};
    }
    return trouvees;
}

// From the window itself: the screen's own picture is black under Wayland, and shows other programs.
QImage image(WId fenetre)
{
    xcb_connection_t *c = connexion();
    if (!c)
        return {};
    const auto demandeAttributs = xcb_get_window_attributes(c, xcb_window_t(fenetre));
    const auto place = reponse(xcb_get_geometry_reply(c, xcb_get_geometry(c, xcb_window_t(fenetre)), nullptr));
    const auto attributs = reponse(xcb_get_window_attributes_reply(c, demandeAttributs, nullptr));
    const xcb_visualtype_t *couleurs = place && attributs ? couleursDe(c, attributs->visual) : nullptr;
    if (!couleurs)
        return {};
    const uint32_t rouge = couleurs->red_mask, vert = couleurs->green_mask, bleu = couleurs->blue_mask;
    // A copy leaves out what the server doesn't have: there this colour stays, a pink that nobody paints.
    const uint32_t absent = rouge | bleu | (vert & -vert);
    const xcb_pixmap_t copie = xcb_generate_id(c);
    const xcb_gcontext_t pinceau = xcb_generate_id(c);
    const uint32_t reglages[] = {absent, XCB_SUBWINDOW_MODE_INCLUDE_INFERIORS, 0};
    const xcb_rectangle_t tout{0, 0, place->width, place->height};
    xcb_create_pixmap(c, place->depth, copie, xcb_window_t(fenetre), tout.width, tout.height);
    xcb_create_gc(c, pinceau, copie, XCB_GC_FOREGROUND | XCB_GC_SUBWINDOW_MODE | XCB_GC_GRAPHICS_EXPOSURES, reglages);
    xcb_poly_fill_rectangle(c, copie, pinceau, 1, &tout);
    xcb_copy_area(c, xcb_window_t(fenetre), copie, pinceau, 0, 0, 0, 0, tout.width, tout.height);
    // Under a popup, the server of x2go has the window without what is docked in it.
    for (const auto &[ancree, lieu] : ancrees(fenetre)) {
        const xcb_rectangle_t la{int16_t(lieu.x()), int16_t(lieu.y()), uint16_t(lieu.width()), uint16_t(lieu.height())};
        xcb_poly_fill_rectangle(c, copie, pinceau, 1, &la);
        xcb_copy_area(c, xcb_window_t(ancree), copie, pinceau, 0, 0, la.x, la.y, la.width, la.height);
    }
    const auto pixels = reponse(xcb_get_image_reply(
        c, xcb_get_image(c, XCB_IMAGE_FORMAT_Z_PIXMAP, copie, 0, 0, tout.width, tout.height, ~0U), nullptr));
    xcb_free_gc(c, pinceau);
    xcb_free_pixmap(c, copie);
    if (!pixels)
        return {};
    // A line is filled up to whole words.
    const int ligne = xcb_get_image_data_length(pixels.get()) / tout.height, octets = ligne / tout.width;
    if (octets < 2 || octets > 4)
        return {};
    const auto part = [](uint32_t pixel, uint32_t masque) { return int((pixel & masque) * 255. / masque + .5); };
    QImage resultat(tout.width, tout.height, QImage::Format_ARGB32);
    bool complet = true;
    for (int y = 0; y < tout.height; ++y) {
        const uint8_t *source = xcb_get_image_data(pixels.get()) + qsizetype(y) * ligne;
        auto *cible = reinterpret_cast<QRgb *>(resultat.scanLine(y));
        for (int x = 0; x < tout.width; ++x, source += octets) {
            uint32_t pixel = 0;
            std::memcpy(&pixel, source, octets);
            pixel &= rouge | vert | bleu;
            complet &= pixel != absent;
            cible[x] = pixel == absent ? 0 : qRgb(part(pixel, rouge), part(pixel, vert), part(pixel, bleu));
        }
    }
    if (complet)
        resultat.reinterpretAsFormat(QImage::Format_RGB32);
    return resultat;
}

Pression dernierePression()
{
    const QList<uint32_t> n = lireNombres(PRESSION, 4);
    return {n[0], {int(n[1]), int(n[2])}, n[3] != 0};
}

void noterPression(const Pression &pression)
{
    ecrire(PRESSION, {pression.heure, uint32_t(pression.place.x()), uint32_t(pression.place.y()), pression.aCote});
}

void renouvelerPression()
{
    if (const xcb_timestamp_t heure = heureServeur())
        noterPression({heure, dernierePression().place});
}

void noterAction(quint32 heure)
{
    constexpr quint32 RETARD = 10'000;                   // ms
    if (lireNombres(ACTION, 1).first() - heure > RETARD) // else a newer one was quicker
        ecrire(ACTION, {heure});
}

void noterAction()
{
    if (const xcb_timestamp_t heure = heureServeur())
        noterAction(heure);
}

void activer(WId fenetre)
{
    xcb_connection_t *c = connexion();
    if (!c)
        return;
    xcb_client_message_event_t demande{};
    demande.response_type = XCB_CLIENT_MESSAGE;
    demande.format = 32;
    demande.window = xcb_window_t(fenetre);
    demande.type = atome(c, "_NET_ACTIVE_WINDOW");
    demande.data.data32[0] = 1; // a program asks, not a taskbar
    demande.data.data32[1] = lireNombres(ACTION, 1).first();
    demander(c, demande);
}

GardeActive::GardeActive(WId fenetre)
{
    if (!fenetre)
        return;
    const uint32_t active = lire("_NET_ACTIVE_WINDOW", XCB_ATOM_WINDOW).value(0);
    const QList<uint32_t> pile = lire("_NET_CLIENT_LIST_STACKING", XCB_ATOM_WINDOW); // the topmost is the last
    const bool notre = std::ranges::any_of(QGuiApplication::topLevelWindows(), [active](const QWindow *autre) {
        return autre->handle() && autre->winId() == active;
    });
    const qsizetype place = pile.indexOf(uint32_t(fenetre));
    if (!notre && place >= 0 && pile.indexOf(active) > place)
        m_active = active;
}

GardeActive::~GardeActive()
{
    xcb_connection_t *c = connexion();
    if (!c || !m_active)
        return;
    xcb_configure_request_event_t demande{};
    demande.response_type = XCB_CONFIGURE_REQUEST;
    demande.stack_mode = XCB_STACK_MODE_ABOVE;
    demande.parent = racine(c);
    demande.window = xcb_window_t(m_active);
    demande.value_mask = XCB_CONFIG_WINDOW_STACK_MODE;
    demander(c, demande);
}

void reserverTouches(WId fenetre, const QList<Touche> &touches)
{
    xcb_connection_t *c = connexion();
    if (!c)
        return;
    const xcb_setup_t *etat = xcb_get_setup(c);
    const int nombre = etat->max_keycode - etat->min_keycode + 1;
    const auto demandeClavier = xcb_get_keyboard_mapping(c, etat->min_keycode, uint8_t(nombre));
    const auto souris = reponse(xcb_query_pointer_reply(c, xcb_query_pointer(c, racine(c)), nullptr));
    const auto clavier = reponse(xcb_get_keyboard_mapping_reply(c, demandeClavier, nullptr));
    if (!clavier || !souris)
        return;
    // Each key has two symbols of the first layout, then two of the second. Those of others have no certain place.
    const bool second = (souris->mask >> 13 & 3) == 1 && clavier->keysyms_per_keycode >= 4;
    const auto places = [&](unsigned symbole, int colonne) {
        const xcb_keysym_t *symboles = xcb_get_keyboard_mapping_keysyms(clavier.get()) + colonne;
        QList<xcb_keycode_t> trouvees;
        for (int touche = 0; touche < nombre; ++touche)
            if (symboles[touche * clavier->keysyms_per_keycode] == symbole)
                trouvees << xcb_keycode_t(etat->min_keycode + touche);
        return trouvees;
    };
    demanderDisposition(c);
    xcb_ungrab_key(c, XCB_GRAB_ANY, xcb_window_t(fenetre), XCB_MOD_MASK_ANY);
    for (const Touche &touche : touches) {
        QList<xcb_keycode_t> trouvees = places(touche.symbole, second ? 2 : 0);
        if (trouvees.isEmpty()) // a letter, in a layout of another script: shortcuts follow the first one there
            trouvees = places(touche.symbole, 0);
        const int ctrl = touche.avecCtrl ? XCB_MOD_MASK_CONTROL : 0;
        // With and without Caps Lock and Num Lock.
        for (const int verrous : {0, int(XCB_MOD_MASK_LOCK), int(XCB_MOD_MASK_2), XCB_MOD_MASK_LOCK | XCB_MOD_MASK_2})
            for (const xcb_keycode_t place : std::as_const(trouvees)) {
                const auto envoi = xcb_grab_key_checked(c, 1, xcb_window_t(fenetre), uint16_t(ctrl | verrous), place,
                                                        XCB_GRAB_MODE_ASYNC, XCB_GRAB_MODE_ASYNC);
                xcb_discard_reply(c, envoi.sequence);
            }
    }
    xcb_flush(c);
}

bool changeDisposition(const void *evenement)
{
    xcb_connection_t *c = connexion();
    const xcb_query_extension_reply_t *clavier = c ? clavierEtendu(c) : nullptr;
    // The extension has one event of several kinds.
    struct
    {
        uint8_t evenement, genre, autres[24];
        uint16_t changements; // of a state
    } lu;
    std::memcpy(&lu, evenement, sizeof lu);
    lu.evenement &= 0x7f;
    constexpr int CLAVIER = 0, CARTE = 1, ETAT = 2, GROUPE = 0x10;
    if (!clavier)
        return lu.evenement == XCB_MAPPING_NOTIFY;
    return lu.evenement == clavier->first_event &&
           (lu.genre == CLAVIER || lu.genre == CARTE || (lu.genre == ETAT && lu.changements & GROUPE));
}

} // namespace x11
