/*
 * Tests a schedule as an object: lire parses the text and texte writes it back in one standard
 * form. prochaine gives the next run from a reference, and also takes the run that was planned or
 * the last one done. suivante gives the run after a given one, and ramener pulls back a date that
 * a wrong clock had put too far ahead. The rows check dates from a single reference first, then
 * whole series over two years, then planned dates that don't fit the schedule.
 */
#include "projects/Programmation.h"

#include <QtTest>

class ProgrammationTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void texte();
    void premiere_data();
    void premiere();
    void suite_data();
    void suite();
    void horlogeFausse_data();
    void horlogeFausse();
    void dateDeplacee();
};

static QDateTime date(const QString &texte)
{
    return QDateTime::fromString(texte, "yyyy-MM-dd HH:mm");
}

// An invalid date gives an empty text, which is how the rows write "none".
static QString ecrire(const QDateTime &date)
{
    return date.toString("yyyy-MM-dd HH:mm");
}

void ProgrammationTest::initTestCase()
{
    // The rows about the nights of 31 March and 27 October only mean something in a zone that
    // changes its clocks on those dates.
    qputenv("TZ", "Europe/Paris");
}

void ProgrammationTest::texte()
{
    // What is already in standard form must come back unchanged, the empty schedule included.
    for (const char *texte :
         {"", "02019-03-01 10:00:20", "109:30", "209:30024", "307:0015", "414:003", "500:0031", "623:591", "707:0030"})
        QCOMPARE(Programmation::lire(texte).texte(), texte);
    QCOMPARE(Programmation::lire("29:3002").texte(), "209:3002"); // as older versions wrote it
    // A character that is no weekday is dropped, and the rest is still read.
    QCOMPARE(Programmation::lire("414:00x3").texte(), "414:003");
    // Values out of range, such as hour 25 or day 32, make the schedule empty, and so does a
    // weekly or monthly one without a day.
    for (const char *illisible :
         {"x09:30", "809:30", "9", "1ab:cd", "125:00", "325:0015", "307:00", "307:0032", "209:30", "0demain"})
        QVERIFY2(Programmation::lire(illisible).estVide(), illisible);
}

void ProgrammationTest::premiere_data()
{
    QTest::addColumn<QString>("texte");
    QTest::addColumn<QString>("reference");
    QTest::addColumn<QString>("attendue"); // empty: none
    const auto cas = [](const char *texte, const char *reference, const char *attendue) {
        // One schedule appears with several references, so both go into the row's name to keep the
        // names apart.
        QTest::newRow(qPrintable(QString("%1 %2").arg(texte, reference))) << texte << reference << attendue;
    };
    cas("", "2019-06-10 09:00", "");
    cas("109:30", "2019-06-10 09:30", "2019-06-10 09:30");
    cas("109:30", "2019-06-10 09:31", "2019-06-11 09:30");
    cas("209:3006", "2019-06-12 10:00", "2019-06-16 09:30");
    cas("209:3002", "2019-06-12 10:00", "2019-06-17 09:30");
    // With no earlier run to count from, the first matching Thursday starts the two-week rhythm.
    // At 15:00 that day's run is over, and the next is 14 days later.
    cas("414:003", "2019-06-13 15:00", "2019-06-27 14:00");
    cas("414:003", "2019-06-13 13:00", "2019-06-13 14:00");
    cas("307:0015", "2019-06-13 13:00", "2019-06-15 07:00");
    cas("307:0031", "2019-04-10 00:00", "2019-05-01 07:00");
    cas("307:0031", "2019-01-31 08:00", "2019-02-28 07:00");
    cas("507:0015", "2019-12-16 00:00", "2020-02-15 07:00");
    cas("607:0030", "2018-11-30 08:00", "2019-03-01 07:00");
    cas("707:0015", "2019-08-16 00:00", "2020-02-15 07:00");
    cas("707:0031", "2019-07-01 08:00", "2019-07-31 07:00"); // no run of June has taken place
    cas("02018-01-01 10:00:00", "2018-01-01 10:00", "2018-01-01 10:00");
    // A single run still counts at its own minute; one minute later there is no next date.
    cas("02018-01-01 10:00:00", "2018-01-01 10:01", "");
}

void ProgrammationTest::premiere()
{
    QFETCH(QString, texte);
    QFETCH(QString, reference);
    QTEST(ecrire(Programmation::lire(texte).prochaine(date(reference))), "attendue");
}

// Two years from a first run: the dates that follow, and the same ones after any number of saves in between.
void ProgrammationTest::suite_data()
{
    QTest::addColumn<QString>("premiere");
    QTest::addColumn<int>("nombre"); // in two years
    QTest::addColumn<QStringList>("suivantes");
    using L = QStringList;
    // 731 days, as the two years include 29 February 2020.
    QTest::newRow("102:30") << "2019-03-30 02:30" << 731 << L{"2019-03-31 02:30", "2019-04-01 02:30"}; // a lost hour
    QTest::newRow("102:30 ") << "2019-10-26 02:30" << 731
                             << L{"2019-10-27 02:30", "2019-10-28 02:30"}; // it comes twice
    // Monday, Wednesday and Friday: 731 days make a little over 104 weeks, so 313 runs.
    QTest::newRow("209:30024") << "2019-06-12 09:30" << 313 << L{"2019-06-14 09:30", "2019-06-17 09:30"};
    QTest::newRow("414:003") << "2019-06-13 14:00" << 52 << L{"2019-06-27 14:00", "2019-07-11 14:00"};
    QTest::newRow("307:0031") << "2019-01-31 07:00" << 24
                              << L{"2019-02-28 07:00", "2019-03-31 07:00", "2019-04-30 07:00", "2019-05-31 07:00"};
    // The start on 1 May is April's run, so May's own follows in the same month.
    QTest::newRow("307:0031 ") << "2019-05-01 07:00" << 24 << L{"2019-05-31 07:00", "2019-06-30 07:00"};
    // February 2020 has no day 31 and its run moves to 1 March. The move isn't carried on: two
    // months are counted from February, which gives 30 April.
    QTest::newRow("507:0031") << "2019-08-31 07:00" << 12
                              << L{"2019-10-31 07:00", "2019-12-31 07:00", "2020-03-01 07:00", "2020-04-30 07:00"};
    QTest::newRow("607:0030") << "2018-11-30 07:00" << 8 << L{"2019-03-01 07:00", "2019-05-30 07:00"};
    QTest::newRow("707:0028") << "2026-05-28 07:00" << 4 << L{"2026-11-28 07:00", "2027-05-28 07:00"};
    QTest::newRow("707:0031") << "2026-07-31 07:00" << 4 << L{"2027-01-31 07:00", "2027-07-31 07:00"};
}

void ProgrammationTest::suite()
{
    QFETCH(QString, premiere);
    QFETCH(int, nombre);
    QFETCH(QStringList, suivantes);
    // Some names end with a space so that a schedule can have two rows; it isn't part of the
    // schedule.
    const Programmation p = Programmation::lire(QString(QTest::currentDataTag()).trimmed());
    const QDateTime fin = date(premiere).addYears(2);
    QStringList dates;
    for (QDateTime execution = date(premiere); execution < fin;) {
        dates << ecrire(execution);
        const QDateTime suivante = p.suivante(execution);
        // Also keeps the loop from running forever, since a date that doesn't advance would never
        // reach fin.
        QVERIFY(suivante > execution);
        // Whenever it is asked until then, also long after the run.
        QCOMPARE(p.prochaine(execution.addSecs(1), execution), suivante);
        // Passing the date that is already planned changes nothing, and a reference that falls
        // exactly on the next run still gets that run.
        QCOMPARE(p.prochaine(execution.addSecs(1), suivante), suivante);
        QCOMPARE(p.prochaine(suivante, execution), suivante);
        execution = suivante;
    }
    // The first entry is the starting run itself, hence the offset of 1.
    QCOMPARE(dates.mid(1, suivantes.size()), suivantes);
    // How many runs fit before the end depends on where the last one falls, so one more or less is
    // accepted.
    QVERIFY2(std::abs(dates.size() - nombre) <= 1, QByteArray::number(dates.size()));
}

void ProgrammationTest::horlogeFausse_data()
{
    QTest::addColumn<QString>("texte");
    QTest::addColumn<QString>("prevue"); // by a clock that was ahead
    QTest::addColumn<QString>("reference");
    QTest::addColumn<QString>("attendue");
    const auto cas = [](const char *nom, const char *texte, const char *prevue, const char *reference,
                        const char *attendue) { QTest::newRow(nom) << texte << prevue << reference << attendue; };
    cas("60 days", "109:30", "2026-08-01 09:30", "2026-06-01 10:00", "2026-06-02 09:30");
    // 1 June 2026 is a Monday and 09:30 has passed, so Thursday the 4th comes next.
    cas("60 days, weekly", "209:3003", "2026-08-03 09:30", "2026-06-01 10:00", "2026-06-04 09:30");
    // 8 June is 56 days before the planned date, four steps of two weeks.
    cas("60 days, every two weeks", "409:300", "2026-08-03 09:30", "2026-06-01 10:00", "2026-06-08 09:30");
    // Goes back by a whole half year, from 28 November to 28 May. 28 April would be the first
    // matching day after the reference, but would break the rhythm.
    cas("60 days, half-yearly", "709:3028", "2026-11-28 09:30", "2026-04-01 10:00", "2026-05-28 09:30");
    cas("400 days", "309:3031", "2027-07-31 09:30", "2026-06-01 10:00", "2026-06-30 09:30");
    // The run took place a little early, and isn't repeated.
    cas("seconds", "109:30", "2026-06-02 09:30", "2026-06-01 09:29", "2026-06-02 09:30");
    // The day's own run at 09:30 is two hours off, but the planned date a day later is near enough
    // to be kept.
    cas("two hours", "109:30", "2026-06-02 09:30", "2026-06-01 07:31", "2026-06-02 09:30");
    // 11:00 isn't a time of this schedule, so the date was chosen by someone and stays.
    cas("moved by hand", "109:30", "2026-08-01 11:00", "2026-06-01 10:00", "2026-08-01 11:00");
    cas("one run", "02026-08-01 09:30:00", "2026-08-01 09:30", "2026-06-01 10:00", "2026-08-01 09:30");
}

void ProgrammationTest::horlogeFausse()
{
    QFETCH(QString, texte);
    QFETCH(QString, prevue);
    QFETCH(QString, reference);
    const Programmation p = Programmation::lire(texte);
    // prochaine alone would keep a planned date that is still to come, however far off. Only
    // ramener, applied to its result, compares it with the schedule.
    QTEST(ecrire(p.ramener(date(reference), p.prochaine(date(reference), date(prevue)))), "attendue");
}

// Whatever a technician has chosen, and wherever the user travels: a next run that is to come stays.
void ProgrammationTest::dateDeplacee()
{
    // Monday at 09:30, moved to Wednesday 8 July at 11:00: the moved date holds until it has
    // passed, then the schedule takes over again with Monday the 13th. A single run moved forward
    // to 5 July is done after that, and its original date in August doesn't come back.
    const struct
    {
        const char *texte, *prevue, *reference, *attendue;
    } cas[] = {{"209:300", "2026-07-06 09:30", "2026-06-01 03:30", "2026-07-06 09:30"},
               {"209:300", "2026-07-08 11:00", "2026-06-01 10:00", "2026-07-08 11:00"},
               {"209:300", "2026-07-08 11:00", "2026-07-08 11:01", "2026-07-13 09:30"},
               {"02026-08-01 09:30:00", "2026-09-05 08:15", "2026-06-01 10:00", "2026-09-05 08:15"},
               {"02026-08-01 09:30:00", "2026-07-05 08:15", "2026-07-05 08:16", ""}};
    for (const auto &[texte, prevue, reference, attendue] : cas)
        QCOMPARE(ecrire(Programmation::lire(texte).prochaine(date(reference), date(prevue))), attendue);
}
QTEST_GUILESS_MAIN(ProgrammationTest)
#include "ProgrammationTest.moc"
