# The pass phrases of the string cipher and the key of the names enciphered in the database. They are the
# same in every program. Change them only for an installation that starts empty: texts written under one
# phrase don't open under another.
set(KORVEL_PHRASE_MAGASINS "q7RkX2mVt9A=" CACHE STRING "Query stores and the database password")
set(KORVEL_PHRASE_JOURNAL "KD83-vhq20LmTzw7Rb15xYcE" CACHE STRING "Log lines")
set(KORVEL_PHRASE_MAIL [[clé "courrier" envoyé 4817]] CACHE STRING "Password of the mail account")
set(KORVEL_PHRASE_TEXTES "nvtsmpcimzXLVOB YECEPQFSMKwvdgtkuvym" CACHE STRING "Interface texts")
set(KORVEL_PHRASE_JETON "73029861KTPRWVM" CACHE STRING "Start token of the modules")
set(KORVEL_PHRASE_LIEN "-1749305826" CACHE STRING "Link between workbench and task server")
set(KORVEL_PHRASE_ARGUMENT "58xTq91LmZ4wd" CACHE STRING "Argument of KRV_Export")
set(KORVEL_CLE_NOMS "k7wbRqsmAJeoLz3V=" CACHE STRING "Names enciphered in the database")
set(KORVEL_PHRASE_ARCHIVE "Vd4-pQ81zmHs7-Lw02kXeTb9" CACHE STRING "Entries of backups and exported projects")
