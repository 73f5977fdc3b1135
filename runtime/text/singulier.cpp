#include "runtime/text/singulier.h"

#include "platform/Textes.h"

bool auSingulier(double nombre)
{
    return langueAnglaise() ? nombre == 1 : nombre < 2;
}
