// Shows the pages of activities as students see them, to be answered and marked; or writes them as pictures.

#include "Sheet.h"
#include "ViewerScreen.h"
#include "diagrams/Diagrams.h"
#include "model/language/Trace.h"
#include "platform/display/StageView.h"
#include "widgets/Widgets.h"

#include <QApplication>
#include <QCommandLineParser>
#include <QDir>
#include <QTextStream>

// Written paths go to standard output and failures to standard error, so the output can serve as a
// list of the files made.
static bool save(const QImage& picture, const QString& path)
{
    const bool isSaved = picture.save(path, "PNG");
    QTextStream(isSaved ? stdout : stderr)
        << path << (isSaved ? "\n" : ": This picture could not be written.\n");
    return isSaved;
}

// "Number Line" becomes "number-line"; the callers add folder and ending.
static QString fileNameOf(const SampleActivity& activity)
{
    return activity.name.toLower().replace(' ', '-');
}

// One file for each question and form, and for each step of its support page.
static bool savePages(const SampleActivity& activity, const QString& folder)
{
    // The results are joined with &=, which still evaluates its right side, so one failed picture
    // does not keep the others from being written.
    bool isSaved = true;
    for (int i = 0; i < activity.questions.size(); ++i) {
        // Questions count from 1 in file names: the first one of "Number Line" gives
        // "number-line-1-live.png" and, for its first support step, "number-line-1-support1.png".
        const QString name = QString("%1/%2-%3-").arg(folder, fileNameOf(activity)).arg(i + 1);
        for (const QString& form : pageForms())
            isSaved &= save(pagePicture(activity, activity.questions[i], form), name + form + ".png");
        int step = 0;
        for (const QImage& picture : supportPictures(activity, activity.questions[i]))
            isSaved &= save(picture, name + QString("support%1.png").arg(++step));
    }
    return isSaved;
}

int main(int argc, char** argv)
{
    QCommandLineParser options;
    options.setApplicationDescription("Shows question pages as students see them.\n"
                                      "Keys: digits fill the current box, Return checks and goes on, the\n"
                                      "arrows change the question.");
    options.addHelpOption();
    options.addPositionalArgument("FOLDER", "where activities lie (default: the sample activities)");
    options.addOption(
        {"sheets",
         "Write a contact sheet of each activity to OUT and end: live, answered right, answered "
         "wrong, results page, steps of the support page.",
         "OUT"});
    options.addOption({"pages", "Write each of these pictures to a file of its own in OUT and end.", "OUT"});
    options.addOption({"screen", "Write a picture of the viewer itself to FILE and end.", "FILE"});
    options.addOption({"only", "Take only activities whose name contains TEXT.", "TEXT"});
    options.addOption({"trace", "Print what the pages have to say to their authors."});

    // Looks at the raw arguments because Qt chooses its platform while the application object is
    // built, before the options can be parsed. Comparing the beginning also accepts the form
    // "--sheets=OUT".
    const auto isHeadless = [](const char* argument) {
        return QByteArray(argument).startsWith("--sheets") || QByteArray(argument).startsWith("--pages") ||
               QByteArray(argument).startsWith("--screen") || QByteArray(argument) == "--help";
    };
    // A platform already set in the environment is kept.
    if (std::any_of(argv, argv + argc, isHeadless) && qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication application(argc, argv);
    widgets::registerAll();
    diagrams::registerAll();
    // This ends the program itself for --help and for unknown options, so the code below sees only
    // a valid command line.
    options.process(application);
    // The sink is set before the activities are read, and it writes to standard error to stay
    // apart from the list of written files.
    if (options.isSet("trace"))
        model::Trace::setSink([](const QString& line) { QTextStream(stderr) << line << "\n"; });

    // The default is found from the place of the program, not from the current folder.
    const QString samples = QApplication::applicationDirPath() + "/../activities";
    const QString folder = options.positionalArguments().value(0, samples);
    QList<SampleActivity> activities = SampleActivity::findIn(folder);
    // Without --only the text is empty, which every name contains, so all activities stay.
    activities.removeIf([&](const SampleActivity& activity) {
        return !activity.name.contains(options.value("only"), Qt::CaseInsensitive);
    });
    // A filter that matches nothing ends here too, so the code below can count on at least one
    // activity.
    if (activities.isEmpty()) {
        QTextStream(stderr) << folder << ": There are no activities here.\n";
        return 1;
    }

    bool isSaved = true;
    // Both options may be given in one run. One that is absent has an empty target and goes
    // through an empty list, so nothing is written for it.
    for (const QString& name : {QString("sheets"), QString("pages")}) {
        const QString target = options.value(name);
        if (!target.isEmpty() && !QDir().mkpath(target))
            return 1;
        for (const SampleActivity& activity : target.isEmpty() ? QList<SampleActivity>() : activities)
            isSaved &= name == "pages"
                           ? savePages(activity, target)
                           : save(contactSheet(activity), target + "/" + fileNameOf(activity) + ".png");
    }
    // A single failed picture makes the exit code 1, even though the others were written.
    if (options.isSet("sheets") || options.isSet("pages"))
        return isSaved ? 0 : 1;

    display::Stage stage;
    ViewerScreen screen(activities);
    stage.add(screen);
    if (options.isSet("screen")) {
        // The screen began loading the first question in its constructor. As exec is not reached
        // on this path, events must be processed by hand until that loading is over; otherwise the
        // picture would show the waiting state.
        while (screen.session().state() == QuestionSession::State::Loading)
            QCoreApplication::processEvents();
        screen.validateNow();
        return save(screen.snapshot(), options.value("screen")) ? 0 : 1;
    }
    display::StageView window(stage);
    window.setWindowTitle("Question pages");
    window.show();
    return QApplication::exec();
}
