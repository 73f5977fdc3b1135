#pragma once

#include "displaykit/PopupOperation.h"

struct Atelier;

// Asks the task server for one clean-up of all projects.
class TFormNettoyagePonctuelBase : public PopupOperation
{
public:
    explicit TFormNettoyagePonctuelBase(Atelier &atelier);
};
