/*
 * Checks the run dates that are worked out from a schedule's text. Planification_CalculNextRapp
 * gives the next run from a reference and the current time, and calculerProgrammes lists the runs
 * of about the coming half year together with the next one. Most rows carry the schedule in their
 * name, so the names are input and can't be reworded freely.
 */
#include "projects/planification.h"

#include <QtTest>

class PlanificationTest : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase();
    void prochain_data();
    void prochain();
    void programmes_data();
    void programmes();
    void nuitDuChangementDHeure();
    void unParJour();
};

// The times are local ones, so the zone must be set before the first call. Qt Test runs
// initTestCase before it builds any rows.
static QDateTime date(const char *texte)
{
    return QDateTime::fromString(texte, "yyyy-MM-dd HH:mm:ss");
}

void PlanificationTest::initTestCase()
{
    qputenv("TZ", "Europe/Paris");
}

// The first digit is the kind of schedule, then come hour and minute. Kinds 2 and 4, every week
// and every two weeks, end with one digit per weekday, from 0 for Monday to 6 for Sunday. Kinds 3,
// 5, 6 and 7 run every one, two, three and six months and end with the day of the month. 1 is
// daily, and 0 is a single run with its full date.
void PlanificationTest::prochain_data()
{
    QTest::addColumn<QString>("reference");
    QTest::addColumn<QString>("attendu"); // empty: no next run
    const auto cas = [](const char *chaine, const char *reference, const char *attendu) {
        QTest::newRow(qPrintable(QString("%1 %2").arg(chaine, reference))) << reference << attendu;
    };
    cas("109:30", "2019-06-10 09:00:00", "2019-06-10 09:30:00");
    cas("109:30", "2019-06-10 09:30:00", "2019-06-10 09:30:00");
    cas("109:30", "2019-06-10 09:31:00", "2019-06-11 09:30:00");
    cas("209:3006", "2019-06-12 10:00:00", "2019-06-16 09:30:00");
    // The days are Monday and Wednesday. 12 June is a Wednesday, but 09:30 has passed, so Monday
    // the 17th follows.
    cas("209:3002", "2019-06-12 10:00:00", "2019-06-17 09:30:00");
    cas("29:3002", "2019-06-12 10:00:00", "2019-06-17 09:30:00");
    // A weekly schedule without a day isn't treated as unreadable: it gives this far date and not
    // an empty one.
    cas("209:30", "2019-06-12 10:00:00", "2433-11-20 00:00:00");
    cas("414:003", "2019-06-13 15:00:00", "2019-06-27 14:00:00");
    cas("414:003", "2019-06-13 13:00:00", "2019-06-13 14:00:00");
    cas("414:00x3", "2019-06-13 13:00:00", "2019-06-13 14:00:00");
    cas("307:0015", "2019-06-13 13:00:00", "2019-06-15 07:00:00");
    // April has no day 31, and seen from within April the run goes over to 1 May. The one that
    // follows 31 January, two rows down, stays in February instead.
    cas("307:0031", "2019-04-10 00:00:00", "2019-05-01 07:00:00");
    cas("307:0031", "2019-01-10 00:00:00", "2019-01-31 07:00:00");
    cas("307:0031", "2019-01-31 08:00:00", "2019-02-28 07:00:00");
    cas("507:0015", "2019-12-16 00:00:00", "2020-02-15 07:00:00");
    // Three months on there is no 30 February, and this kind moves to 1 March.
    cas("607:0030", "2018-11-30 08:00:00", "2019-03-01 07:00:00");
    cas("707:0015", "2019-08-16 00:00:00", "2020-02-15 07:00:00");
    // A single run is returned even when it is over.
    cas("02018-01-01 10:00:00", "2019-06-13 13:00:00", "2018-01-01 10:00:00");
    for (const char *illisible : {"", "x09:30", "809:30", "9", "1ab:cd", "325:0015", "307:00", "209:30x", "0demain"})
        cas(illisible, "2019-06-13 13:00:00", "");
}

void PlanificationTest::prochain()
{
    QFETCH(QString, reference);
    QFETCH(QString, attendu);
    // Cuts the reference and the space before it off the row's name, which leaves the schedule.
    const QString chaine = QString(QTest::currentDataTag()).chopped(reference.size() + 1);
    // Earlier than every reference in the rows, so that the reference decides. With the two
    // swapped below, the later one must still decide.
    const QDateTime maintenant = date("2017-01-01 00:00:00");
    const QDateTime resultat = Planification_CalculNextRapp(chaine, date(qPrintable(reference)), maintenant);
    QCOMPARE(resultat.toString("yyyy-MM-dd HH:mm:ss"), attendu);
    // The reference is never in the past.
    QCOMPARE(Planification_CalculNextRapp(chaine, maintenant, date(qPrintable(reference))), resultat);
}

void PlanificationTest::programmes_data()
{
    QTest::addColumn<QString>("maintenant");
    QTest::addColumn<QString>("prochain");
    QTest::addColumn<QStringList>("debut");
    QTest::addColumn<int>("nombre");
    using L = QStringList;
    QTest::newRow("307:0031") << "2019-01-10 00:00"
                              << "2019-01-31 07:00"
                              << L{"2019-01-31", "2019-02-28", "2019-03-31", "2019-04-30", "2019-05-31", "2019-06-30"}
                              << 6;
    // The run of 30 May isn't listed, as it lies more than six months after 10 November.
    QTest::newRow("607:0030") << "2018-11-10 00:00"
                              << "2018-11-30 07:00" << L{"2018-11-30", "2019-03-01"} << 2;
    QTest::newRow("607:0030 ") << "2019-03-01 07:00"
                               << "2019-05-30 07:00" << L{"2019-05-30", "2019-08-30"} << 2;
    // 1 May stands in for 31 April, and May's own run still follows on the 31st.
    QTest::newRow("307:0031 ") << "2019-04-30 05:00"
                               << "2019-05-01 07:00" << L{"2019-05-01", "2019-05-31"} << 6;
    QTest::newRow("707:0031") << "2019-08-31 08:00"
                              << "2020-03-01 07:00" << L{"2020-03-01"} << 1;
    // A single run: also within the next two minutes; one in the past is no run, but stays the next date.
    QTest::newRow("02019-01-20 08:00:00") << "2019-01-10 00:00"
                                          << "2019-01-20 08:00" << L{"2019-01-20"} << 1;
    QTest::newRow("02019-01-10 00:01:00") << "2019-01-10 00:00"
                                          << "2019-01-10 00:01" << L{"2019-01-10"} << 1;
    QTest::newRow("02019-01-09 00:00:00") << "2019-01-10 00:00"
                                          << "2019-01-09 00:00" << L{} << 0;
    // Nine months ahead, further than repeated runs are listed, yet a single run is included.
    QTest::newRow("02019-10-20 08:00:00") << "2019-01-10 00:00"
                                          << "2019-10-20 08:00" << L{"2019-10-20"} << 1;
    QTest::newRow("") << "2019-01-10 00:00"
                      << "" << L{} << 0;
}

void PlanificationTest::programmes()
{
    QFETCH(QString, maintenant);
    QFETCH(QString, prochain);
    QFETCH(QStringList, debut);
    QFETCH(int, nombre);
    QString chaine = QTest::currentDataTag();
    // A trailing space only tells two rows with the same schedule apart.
    if (chaine.endsWith(' '))
        chaine.chop(1);
    const Programmes programmes = calculerProgrammes(chaine, QDateTime::fromString(maintenant, "yyyy-MM-dd HH:mm"));
    QCOMPARE(programmes.prochain.toString("yyyy-MM-dd HH:mm"), prochain);
    // This must come before the loop: a failed comparison leaves the function, so dates isn't read
    // past its end.
    QCOMPARE(programmes.dates.size(), nombre);
    for (int i = 0; i < debut.size(); ++i)
        QCOMPARE(programmes.dates[i].toString("yyyy-MM-dd"), debut[i]);
}

void PlanificationTest::nuitDuChangementDHeure()
{
    const Programmes programmes = calculerProgrammes("102:30", date("2019-03-29 12:00:00"));
    // In Paris the clocks jump from 02:00 to 03:00 that night, so 02:30 doesn't exist. The run
    // keeps its date and its place in the order, and the next day's isn't shifted by an hour.
    QCOMPARE(programmes.dates[1].toString("yyyy-MM-dd HH:mm"), "2019-03-31 02:30");
    QCOMPARE(programmes.dates[2].toString("yyyy-MM-dd HH:mm"), "2019-04-01 02:30");
    QVERIFY(programmes.dates[0] < programmes.dates[1] && programmes.dates[1] < programmes.dates[2]);
}

void PlanificationTest::unParJour()
{
    // A run that falls exactly on the first moment considered counts.
    const Programmes programmes = calculerProgrammes("109:30", date("2019-01-10 09:28:00"));
    // From 10 January to 9 July, both included. At 09:28 the run of 09:30 is still to come by two
    // minutes, which is just enough.
    QCOMPARE(programmes.dates.size(), 181);
    QCOMPARE(programmes.dates.first(), date("2019-01-10 09:30:00"));
}

QTEST_GUILESS_MAIN(PlanificationTest)
#include "PlanificationTest.moc"
