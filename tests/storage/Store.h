/*
 * Gives the storage tests a real database file, already open, with the data service on top of it
 * for the student "ann".
 */
#pragma once

#include "storage/OfflineMobileDataService.h"

#include <QTest>

using namespace storage;

static constexpr int COURSE = 7;
static constexpr int ACTIVITY = 123;
static constexpr int TEST = 55;

// A results store in a folder of its own, which can be closed and opened again.
struct Store
{
    explicit Store(const QString& file)
        : database(file)
        , service(database, "ann")
    {
        const auto opened = database.openConnection();
        // A constructor can't return an error, and no test makes sense without a store, so the
        // program stops here.
        if (!opened)
            qFatal("%s", qPrintable(opened.error().message));
    }

    QStringList rows(const QString& query)
    {
        QStringList found;
        const auto read = database.run({query, {}}, [&](const QSqlQuery& row) {
            QStringList values;
            // Reading past the last column gives an invalid value, which ends the loop.
            for (int column = 0; row.value(column).isValid(); ++column)
                values << row.value(column).toString();
            found << values.join(' ');
        });
        // A failed query returns its message as the only row, so a comparison shows the cause.
        return read ? found : QStringList{read.error().message};
    }

    void play(int classroom, const QString& answer)
    {
        const Attempt activity{COURSE, ACTIVITY, classroom};
        QVERIFY(service.submitActivityData(activity, 10));
        QVERIFY(service.activityAnswerData(activity, {1, answer, true, "Q", 1}));
    }

    OfflineDataBase database;
    OfflineMobileDataService service;
};
