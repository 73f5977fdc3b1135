#pragma once

#include "maintenance/MoteurEntretien.h"

// Backs up, imports or restores. The code of its result is a CodeArchive.
class TDataKRV_SauvegardeRestauration : public MoteurEntretien
{
public:
    using MoteurEntretien::MoteurEntretien;

    // PROJET_SERVEUR stands for the whole database.
    bool LancerSauvegarde(const QString &fichier, int idProjet, const Fin &fin);
    bool LancerSauvegardeAuto(const Fin &fin);
    // What `enMemeTemps` writes is kept together with the project, or not at all.
    bool LancerImportation(const QString &fichier, bool commeCopie,
                           const std::function<void(SourceRequetes &)> &enMemeTemps, const Fin &fin);
    // The whole database, from the archive or from the copy that the last restore has kept.
    bool LancerRestauration(const QString &fichier, bool retourCopie, const Fin &fin);

    static Resultat annulation(); // how it ends when it is stopped
    static QString GetCodesErreur(int code) { return QString("Err-%1").arg(code); }

private:
    bool lancerSauvegarde(const std::function<void()> &travail, const Fin &fin);
    bool lancerRestauration(const std::function<void()> &travail, const Fin &fin);
};
