#include "platform/docking/x11.h"

#include <QGuiApplication>

#include <cstdlib>
#include <memory>

#include <xcb/xcb.h>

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
    // It may be hidden or gone by now: that error is nobody's concern.
    const auto envoi =
        xcb_set_input_focus_checked(c, XCB_INPUT_FOCUS_PARENT, xcb_window_t(fenetre), XCB_TIME_CURRENT_TIME);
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

void reserverTouche(WId fenetre, unsigned symbole)
{
    xcb_connection_t *c = connexion();
    if (!c)
        return;
    const xcb_setup_t *etat = xcb_get_setup(c);
    const int nombre = etat->max_keycode - etat->min_keycode + 1;
    const auto clavier = reponse(
        xcb_get_keyboard_mapping_reply(c, xcb_get_keyboard_mapping(c, etat->min_keycode, uint8_t(nombre)), nullptr));
    if (!clavier)
        return;
    const xcb_keysym_t *symboles = xcb_get_keyboard_mapping_keysyms(clavier.get());
    for (int touche = 0; touche < nombre; ++touche) {
        if (symboles[touche * clavier->keysyms_per_keycode] != symbole)
            continue;
        // With and without Caps Lock and Num Lock.
        for (const int verrous : {0, int(XCB_MOD_MASK_LOCK), int(XCB_MOD_MASK_2), XCB_MOD_MASK_LOCK | XCB_MOD_MASK_2})
            xcb_discard_reply(c, xcb_grab_key_checked(c, 1, xcb_window_t(fenetre),
                                                      uint16_t(XCB_MOD_MASK_CONTROL | verrous),
                                                      xcb_keycode_t(etat->min_keycode + touche), XCB_GRAB_MODE_ASYNC,
                                                      XCB_GRAB_MODE_ASYNC)
                                     .sequence);
    }
    xcb_flush(c);
}

} // namespace x11
