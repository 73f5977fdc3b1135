#pragma once

#include <QPlainTextEdit>

#include <functional>

// Shows the last lines of a dialogue with a server, as plain text and as they come.
class JournalDialogue : public QPlainTextEdit
{
    Q_OBJECT
public:
    explicit JournalDialogue(QWidget *parent = nullptr);

    // Empties it. What is returned adds a line, from any thread, until the next dialogue begins or the log is gone.
    std::function<void(const QString &)> commencer();

private:
    int m_dialogue = 0;
};
