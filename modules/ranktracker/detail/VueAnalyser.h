#pragma once

#include "moduleshell/views/VueModule.h"

class TFrameTABPosit;

// "Analyser": every position of the report in one list, with a way to its page and to the audit of that page.
class VueAnalyser : public VueModule
{
public:
    explicit VueAnalyser(TFrameTABPosit &ecran);
};
