#pragma once

#include <QList>
#include <QObject>
#include <QTimer>

#include <functional>

// Notices of changed weights and groups on their way to the screen: several programs send them, often the same one in a
// row. They arrive together once no more came for 200 ms, each once.
class TRPGestionerEvent : public QObject
{
    Q_OBJECT
public:
    explicit TRPGestionerEvent(QObject *parent = nullptr);

    void ajouterEvenement(int genre, int id);

    std::function<void(int genre, int id)> OnEvent;

private:
    void traiterEvenements();

    QList<std::pair<int, int>> m_evenements;
    QTimer m_minuterie;
};
