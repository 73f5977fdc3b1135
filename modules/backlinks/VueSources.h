#pragma once

#include "moduleshell/views/VueModule.h"

class TFrameNOTO;

// "Sources": what each source announces and what was confirmed, against the report before.
class VueSources : public VueModule
{
public:
    explicit VueSources(TFrameNOTO &ecran);
};
