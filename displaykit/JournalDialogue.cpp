#include "displaykit/JournalDialogue.h"

#include "controls/UZeltoCommun.h"

#include <QCoreApplication>
#include <QPointer>

JournalDialogue::JournalDialogue(QWidget *parent) : QPlainTextEdit(parent)
{
    setReadOnly(true);
    setMaximumBlockCount(201);
    setFont(PoliceArial(11));
}

std::function<void(const QString &)> JournalDialogue::commencer()
{
    clear();
    return [journal = QPointer(this), dialogue = ++m_dialogue](const QString &ligne) {
        QMetaObject::invokeMethod(qApp, [=] {
            if (journal && journal->m_dialogue == dialogue)
                journal->appendPlainText(ligne);
        });
    };
}
