#pragma once

// Once, at the start of a program with windows: the user's language for the suite's texts, for the toolkit's own (menus
// of text fields, file dialogs) and for calendars.
void choisirLangueInterface();
