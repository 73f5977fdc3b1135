#pragma once

// Whether what is counted stands in the singular: "0 page" and "1.5 page" in French, "0 pages" in English.
bool auSingulier(double nombre);
