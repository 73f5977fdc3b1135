#pragma once

class TGestionnaireTableau;

// What lays a result zone out. A table asks for it after every filling.
class TGestionnairePositionnementZoneGenerique
{
public:
    virtual ~TGestionnairePositionnementZoneGenerique() = default;
    virtual void placer() = 0;
    // Its tables make themselves known: after a layout they share their new width among their columns.
    virtual void suivre(TGestionnaireTableau *) {}
};
