#pragma once

// Lets the signals TERM, INT and HUP end the program in good order, as its own last menu entry does. Called once the
// application object exists.
void quitterSurSignal();
