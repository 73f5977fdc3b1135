#pragma once

// Which groups the two messages GROUPES (codesLien.h) are about. It stands here for the screens of the modules, which
// need no other message.
enum GenreGroupes {
    GROUPES_MOTS_CLES = 4, // a module asks for their editor
    GROUPES_PAGES = 5,
    MOTS_CLES_REGROUPES = 6, // the workbench tells that they changed
    PAGES_REGROUPEES = 7,
    // Nobody sends these two; a module takes them, and the first two, as such a change.
    AUTRES_MOTS_CLES = 8,
    AUTRES_PAGES = 9,
};
