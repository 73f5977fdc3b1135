#pragma once

// The "User-Agent" of the suite's requests, and of the browser whose cookies they may carry on.
inline constexpr char AGENT_NAVIGATEUR[] = "Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) "
                                           "Chrome/61.0.3163.100 Safari/537.36";
