/*
 * Checks background pictures, sounds, the log that testers can open, and faces together with the
 * database that keeps their pictures. DatabaseFaceHolder turns a face setting into the names of
 * its parts; FacesDbSql looks each one up in faces.db and asks the network for those it lacks.
 * ScriptedNetwork records the requests and answers them on deliver, so the tests can tell from the
 * requests what was kept and what was missing.
 */
#include "app/actions/AudioActions.h"
#include "shell/Program.h"
#include "shell/debug/DebugBox.h"

#include <QBuffer>
#include <QSqlQuery>
#include <QTest>

// Backgrounds, faces and sounds.
class LooksTest : public QObject
{
    Q_OBJECT

private:
    static QByteArray png(const QColor& colour)
    {
        QImage image(30, 30, QImage::Format_ARGB32);
        image.fill(colour);
        QByteArray bytes;
        QBuffer buffer(&bytes);
        image.save(&buffer, "PNG");
        return bytes;
    }

private slots:
    void background()
    {
        Program program;
        QFile file(program.folder.filePath("sky.png"));
        QVERIFY(file.open(QIODevice::WriteOnly));
        file.write(png(Qt::red));
        file.close();
        auto& layer = program.view->bgContainer();
        // The number of layers before a theme is set, against which the later counts are measured.
        const qsizetype pictures = layer.children().size();

        program.bus().run(SharedActions::SHOW_THEME, false);
        program.bus().run(SharedActions::SET_THEME, file.fileName());
        // The theme was hidden before there was one, so the choice must be remembered and applied
        // to a picture that is set later.
        QVERIFY(!layer.children().last()->isVisible());
        program.bus().run(SharedActions::SHOW_THEME, true);
        QVERIFY(layer.children().last()->isVisible());

        program.bus().run(SharedActions::SET_BACKGROUND, program.folder.filePath("missing.png"));
        // The missing picture holds a layer until its loading has failed. Theme and background
        // make two at first; once the events are processed only the theme is left, and the failure
        // is logged.
        QCOMPARE(layer.children().size(), pictures + 2);
        program.ran.clear();
        QCoreApplication::processEvents();
        QCOMPARE(layer.children().size(), pictures + 1);
        QCOMPARE(program.ran, QStringList{"LOG_ERROR"});
        program.bus().run(SharedActions::LOG_OFF);
        QCOMPARE(layer.children().size(), pictures);
    }

    void sounds()
    {
        Program program;
        // Clears the record first, so the result counts the sounds of this one action. An unknown
        // style gives 0 and no failure.
        const auto play = [&](const auto& action, const QString& style, const QString& property) {
            program.sounds.played.clear();
            program.bus().run(action, style, property);
            return program.sounds.played.size();
        };
        QCOMPARE(play(AudioActions::PLAY_SOUND, "HeaderBarSounds", "pressSoundEffect"), 1);
        QCOMPARE(play(AudioActions::STOP_PLAY_SOUND, "ShopCreditSounds", "creditSoundEffect"), 1);
        QCOMPARE(play(AudioActions::PLAY_SOUND, "NoSounds", "pressSoundEffect"), 0);
        program.bus().run(AudioActions::STOP_SOUND);
        program.bus().run(SharedActions::LOG_OFF);
        // Neither stopping the sound nor signing out may silence the sounds that follow.
        QCOMPARE(play(AudioActions::PLAY_SOUND, "HeaderBarSounds", "pressSoundEffect"), 1);
    }

    void logOfTesters()
    {
        const QTemporaryDir folder;
        values::ManualClock clock;
        ErrorTracker tracker(folder.path() + '/', clock);
        // An error reported while its level is off is not kept, so switching the level on later
        // does not bring it back, and the search for it below finds nothing.
        tracker.reportUncaught("ignored", "while the level is off");
        tracker.setShown(LogLevel::Error, true);
        tracker.reportUncaught("RangeError", "seven of six");
        display::Stage stage;
        DebugBox box(tracker, DebugBox::Corner::TopLeft);
        stage.add(box);
        // Lays the box out at once, since the press needs to know its centre.
        box.validateNow();
        stage.pointer().press(box.boundsIn(stage).center());
        auto& information = box.informationBox();
        QVERIFY(information.stage());
        // A match becomes the selected text, so an empty result means that nothing was found.
        const auto search = [&](const QString& text) {
            information.search(text);
            return information.selectedText();
        };
        QCOMPARE(search("seven o"), "seven o");
        QCOMPARE(search("ignored"), "");
        emit information.clear();
        QCOMPARE(search("seven"), "");
    }

    // The keys stand in the order in which the parts are requested. In the first row 5|1 becomes
    // M-eyes-5-1, and the small m becomes a capital. A part whose field is 0 or empty is left out,
    // and the eye colour 17 comes out as 3. A first field other than M or F, such as ../M or c,
    // leads to no request.
    void faceParts_data()
    {
        QTest::addColumn<QString>("setting");
        QTest::addColumn<QStringList>("keys");
        const QStringList all{"bg-11",          "M-hatback-9-4", "M-hairback-4-2", "M-face-2",
                              "M-cloth-8-3",    "M-mouth-7-2",   "M-nose-6-2",     "M-eyes-5-1",
                              "M-eyebrows-3-1", "M-glasses-1-2", "M-hair-4-2",     "M-hat-9-4"};
        QTest::newRow("every part") << "m|4|2|5|1|3|6|7|2|8|3|1|2|9|4|11" << all;
        QTest::newRow("few parts") << "F|0|2|5|17|0|0|0|2||3|0|2|0|4|"
                                   << QStringList{"F-face-2", "F-eyes-5-3"};
        QTest::newRow("hostile") << "../M|1|1|0|1|0|0|0|1||1|0|1|0|1|" << QStringList();
        QTest::newRow("computer") << "c|2" << QStringList();
    }
    void faceParts()
    {
        QFETCH(QString, setting);
        QFETCH(QStringList, keys);
        QTemporaryDir folder;
        ScriptedNetwork network;
        FacesDbSql faces(folder.path() + '/', network);
        faces.setFacemakerBasePath("https://school.test/");
        DatabaseFaceHolder holder(faces);
        holder.setFace(setting);
        QStringList fetched;
        // The folder is new, so nothing is kept yet and each part is requested. Cutting off four
        // characters turns M-face-2.png into M-face-2.
        for (const net::Request& request : network.requests)
            fetched << request.url.fileName().chopped(4);
        QCOMPARE(fetched, keys);
        // The setting comes back as it was given, even where parts were adjusted or left out.
        QCOMPARE(holder.getFaceSetting(), setting);
    }

    void randomFace()
    {
        QTemporaryDir folder;
        ScriptedNetwork network;
        FacesDbSql faces(folder.path() + '/', network);
        DatabaseFaceHolder holder(faces);
        // None of these settings describes a whole face, so a random one takes its place. It has
        // all sixteen fields, and none is 0, which would leave a part out.
        for (const QString& setting : {QString(), QString("M|"), QString("|4|2")}) {
            holder.setFace(setting);
            const QStringList fields = holder.getFaceSetting().split('|');
            QCOMPARE(fields.size(), 16);
            QVERIFY(!fields.contains("0"));
        }
        QVERIFY(DatabaseFaceHolder::generateRandomFace("f").startsWith("F|"));
    }

    // Also after a start that ended between making the file and making its table.
    void picturesAreKept()
    {
        QTemporaryDir folder;
        QFile(folder.filePath("faces.db")).open(QIODevice::WriteOnly);
        ScriptedNetwork network;
        network.script("https://school.test/M-face-2.png", png(Qt::red));
        int found = 0, missing = 0;
        const auto count = [&](const QImage& picture) { ++(picture.isNull() ? missing : found); };
        {
            // The block ends the first FacesDbSql before the second opens the same file. Both
            // results are held until deliver, because the answers come only then.
            FacesDbSql faces(folder.path() + '/', network);
            faces.setFacemakerBasePath("https://school.test/");
            const auto face = faces.getFaceImageComponent("M-face-2", count);
            const auto other = faces.getFaceImageComponent("M-eyes-1-1", count);
            network.deliver();
        }
        QCOMPARE(found, 1);
        QCOMPARE(missing, 1);
        FacesDbSql faces(folder.path() + '/', network);
        static_cast<void>(faces.getFaceImageComponent("m-face-2", count));
        static_cast<void>(faces.getFaceImageComponent("M-eyes-1-1", count));
        QCOMPARE(found, 2);
        QCOMPARE(missing, 2);
        // Still the two requests of the first start. The absence of M-eyes-1-1 is remembered too,
        // and m-face-2 finds the picture stored as M-face-2.
        QCOMPARE(network.requests.size(), 2);
    }

    // The number is how many of the two pictures the second start requests: 2 if the whole file is
    // given up, 1 if only one picture is spoiled, 0 if the file can still be read.
    void damagedPicturesAreFetchedAgain_data()
    {
        QTest::addColumn<std::function<void(QByteArray&)>>("damage");
        QTest::addColumn<int>("fetched");
        using Damage = std::function<void(QByteArray&)>;
        QTest::newRow("another file") << Damage([](QByteArray& file) { file = QByteArray(9000, 'x'); }) << 2;
        QTest::newRow("cut off") << Damage([](QByteArray& file) { file.chop(file.size() / 2); }) << 2;
        // The new name is as long as the old one, so the rest of the file keeps its place and only
        // the column differs.
        QTest::newRow("another column")
            << Damage([](QByteArray& file) { file.replace("png BLOB", "pnq BLOB"); }) << 2;
        // Spoils the first PNG signature in the file, so just that picture can no longer be
        // decoded.
        QTest::newRow("one picture") << Damage([](QByteArray& file) { file[file.indexOf("PNG\r\n")] = 'x'; })
                                     << 1;
        // Not ours to throw away: what is missing is fetched each time.
        QTest::newRow("for readers only") << Damage([](QByteArray& file) { file[18] = 3; }) << 0;
    }
    void damagedPicturesAreFetchedAgain()
    {
        QFETCH(std::function<void(QByteArray&)>, damage);
        QFETCH(int, fetched);
        QTemporaryDir folder;
        ScriptedNetwork network;
        network.script("https://school.test/M-face-2.png", png(Qt::red));
        network.script("https://school.test/M-hat-1-1.png", png(Qt::blue));
        qsizetype requests = 0;
        // The second start repairs, the third must find everything.
        for (int start = 1; start <= 3; ++start) {
            FacesDbSql faces(folder.path() + '/', network);
            faces.setFacemakerBasePath("https://school.test/");
            int found = 0;
            for (const QString key : {"M-face-2", "M-hat-1-1"}) {
                const auto part = faces.getFaceImageComponent(
                    key, [&](const QImage& picture) { found += !picture.isNull(); });
                network.deliver();
            }
            // Both pictures must be there after each start, whether kept or fetched again.
            QCOMPARE(found, 2);
            if (start > 1)
                QCOMPARE(network.requests.size() - requests, start == 2 ? fetched : 0);
            // Keeps the total so far, so the difference above counts one start only. For "cut off"
            // the totals are 2, 4 and 4, which gives 2 and then 0.
            requests = network.requests.size();
            if (start > 1)
                continue;
            QFile file(folder.filePath("faces.db"));
            QVERIFY(file.open(QIODevice::ReadWrite));
            QByteArray content = file.readAll();
            damage(content);
            // The damaged content may be shorter, so the old one is removed first. Reading has
            // left the position at the end, and without going back to 0 the new content would
            // begin behind a gap.
            file.resize(0);
            file.seek(0);
            file.write(content);
        }
    }
};

QTEST_MAIN(LooksTest)
#include "LooksTest.moc"
