#pragma once

// What lays a result zone out. A table asks for it after every filling.
class TGestionnairePositionnementZoneGenerique
{
public:
    virtual ~TGestionnairePositionnementZoneGenerique() = default;
    virtual void placer() = 0;
};
