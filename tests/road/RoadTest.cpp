#include "road/Road.h"

#include <QtTest>

// One student's day with the real application, from the start on. See Road.h for how it grows.
class RoadTest : public QObject
{
    Q_OBJECT

private slots:
    void road()
    {
        Road road;
        QVERIFY2(road.school.problem().isEmpty(), qPrintable(road.school.problem()));
        auto stations = Station::all();
        std::ranges::sort(stations, {}, &Station::number);
        for (const Station& station : stations) {
            qInfo("%d %s", station.number, station.name);
            try {
                station.walk(road);
            } catch (const std::exception& exception) {
                QFAIL(exception.what());
            }
        }
    }
};

QTEST_MAIN(RoadTest)
#include "RoadTest.moc"
