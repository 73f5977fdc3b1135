#pragma once

#include "platform/InstanceUnique.h"
#include "platform/installation/Installation.h"

#include <QWidget>

class TZeltoButton;

// The uninstaller's window. It closes when the removal is over, refused or cancelled.
class Tinterf : public QWidget
{
    Q_OBJECT
public:
    explicit Tinterf(const Installation &installation);

    // Plain text, with an OK button.
    static void AfficherMessage(QWidget *hote, const QString &texte, const QString &details = {});

protected:
    void paintEvent(QPaintEvent *) override;
    void closeEvent(QCloseEvent *evenement) override;

private:
    void Desinstaller();
    bool ferme(const QString &programme);
    void supprimer();
    void montrerRestes(const QStringList &restes);
    void ChoixRedemarrage();
    void finir(const QString &erreur);

    const Installation m_installation;
    QWidget *HTMLabel1, *AdvCircularProgress1, *HTMLabel2;
    TZeltoButton *bt_annuler, *bt_desinstaller;
    bool m_enCours = false;
    std::map<QString, std::unique_ptr<InstanceUnique>> m_places; // held, so that neither program starts meanwhile
};
