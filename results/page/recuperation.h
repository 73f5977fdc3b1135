#pragma once

#include "results/page/ImagesPage.h"
#include "results/page/TGestionRecuperationUnePage.h"

// The requests of the page audit. Both wait, so neither is for the main thread;
// QThread::requestInterruption() ends them at once.

inline constexpr int DUREE_PAGE = 30'000, DUREE_IMAGE = 20'000; // milliseconds

// A redirection is the answer, not followed. An address without a scheme is asked with http.
ReponsePage recuperer(const QString &url, int duree = DUREE_PAGE);

// Each address once. After an interruption the rest, also those in flight, stay unfetched.
ImagesPage recupererImages(const TGestionRecuperationUnePage &page, int duree = DUREE_IMAGE);
