/*
 * Times three actions of a student area over a large course: opening the class, queueing every
 * download and storing a completed result. initTestCase builds the course as wire records and
 * files in a temporary folder, passes it in through the bus and the scripted network, and checks
 * the outcome before anything is timed. The benchmarks then share that one area, so each meets the
 * state left by those before it.
 */
#include "courses/DownloadActions.h"
#include "courses/StudentArea.h"
#include "platform/amf/Amf.h"
#include "platform/files/Files.h"
#include "support/ManualClock.h"
#include "support/ScriptedNetwork.h"

#include <QTest>

using namespace courses;
namespace wire = app::wire;

// A course of 2,000 activities, half of them on the device.
class CourseBenchmark : public QObject
{
    Q_OBJECT

    values::ManualClock m_clock;
    ScriptedNetwork m_network;
    QTemporaryDir m_folder;
    // Takes the three members above, so it must stay below them: members are constructed in the
    // order of their declaration.
    StudentArea m_area{m_network, m_clock, m_folder.path()};

private slots:
    void initTestCase()
    {
        auto classroom = std::make_shared<wire::MobileStudentClassroomCourse>();
        classroom->ClassroomId = 1;
        classroom->CourseUrl = "http://host/large.course";
        QVariantList units;
        for (int unit = 0; unit < 100; ++unit) {
            QVariantList items;
            // Ids run on from unit to unit: the first unit holds 1 to 20, the second 21 to 40, the
            // last 1981 to 2000.
            for (int id = unit * 20 + 1; id <= unit * 20 + 20; ++id) {
                items << QVariantMap{{"ItemID", id}, {"Name", "Adding"}, {"CultureCode", "en_AU"}};
                auto mapping = std::make_shared<wire::ActivityCultureCodeMapping>();
                mapping->DesiredCultureCode = mapping->MappedCultureCode = "en_AU";
                auto activity = std::make_shared<wire::MobileActivity>();
                activity->ActivityID = id;
                activity->IsMobile = true;
                activity->MappedCultureCodeList = {mapping};
                classroom->MobileActivities << activity;
                const QString package = m_folder.path() + QString("/Veltrano/%1_0/").arg(id);
                // Odd ids alone get a package, which makes 1,000 of the 2,000. Opening a file for
                // writing is enough to create it, and it stays empty.
                if (id % 2) {
                    QDir().mkpath(package + "en_AU");
                    for (const QString& name : {QString("assets.swf"), QString("%1.act").arg(id),
                                                QString("%1.en_AU.Activity.xml").arg(id)})
                        QFile(package + name).open(QIODevice::WriteOnly);
                }
            }
            units << QVariantMap{{"UnitID", unit + 1}, {"ItemList", items}};
        }
        m_network.script(classroom->CourseUrl,
                         amf::encode(QVariantMap{{"CourseID", 1}, {"UnitList", units}}));
        auto answer = std::make_shared<wire::GetMobileInitialisationDataResponse>();
        answer->ClassroomCourses = {classroom};
        m_area.bus.run(StudentCourseActions::STORE_OFFLINE_INIT_DATA, answer, 0);
        m_area.bus.run(StudentCourseActions::RETRIEVE_DEFAULT_CLASS);
        m_network.deliver();
        // The 1,000 odd ids that have a package; with another number the benchmarks would time a
        // different course.
        QCOMPARE(m_area.badge, 1000);
    }

    void openClass()
    {
        QBENCHMARK
        {
            m_area.bus.run(StudentCourseActions::GET_CURRENT_CLASS_DATA);
        }
    }

    void queueEverything()
    {
        QBENCHMARK
        {
            m_area.bus.run(DownloadActions::DOWNLOAD_FULL_LIST, m_area.model().currentTopicActivityList());
            m_area.bus.run(DownloadActions::CANCEL_DOWNLOAD_ACTIVITY);
        }
    }

    void storeCompletedActivity()
    {
        // 7 is odd, so this activity has its package in the folder.
        QBENCHMARK
        {
            m_area.bus.run(StudentCourseActions::STORE_OFFLINE_COMPLETED_ACTIVITY_RESULT, 7, 80);
        }
    }
};

QTEST_GUILESS_MAIN(CourseBenchmark)
#include "CourseBenchmark.moc"
