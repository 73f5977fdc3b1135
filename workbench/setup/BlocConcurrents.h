#pragma once

#include <QWidget>

// Tells that competitors are suggested, and leads to more of them on the web tools' site.
class BlocConcurrents : public QWidget
{
    Q_OBJECT
public:
    explicit BlocConcurrents(const QString &bouton, QWidget *parent = nullptr);

signals:
    void ouvrirBenchmark();
};
