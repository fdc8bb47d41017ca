// Shows what an activity file makes of a question: amldump [--trace] FILE.act QUESTION.xml [LEVEL [TYPE]]

#include "model/Dump.h"
#include "model/language/Parser.h"
#include "model/language/Trace.h"

#include <QCoreApplication>
#include <QFile>
#include <QTextStream>

// qFatal ends the program, so callers get the contents of a file that could be opened and need no
// check.
static QByteArray contents(const QString& name)
{
    QFile file(name);
    if (!file.open(QFile::ReadOnly))
        qFatal("%s: %s", qPrintable(name), qPrintable(file.errorString()));
    return file.readAll();
}

int main(int argc, char** argv)
{
    const QCoreApplication application(argc, argv);
    QTextStream out(stdout);
    QStringList arguments = application.arguments().sliced(1);
    // Every "--trace" is taken out wherever it stands, so the other arguments keep fixed places.
    // The sink must be set before parsing starts, and it writes to the same stream as the page,
    // which keeps their order.
    if (arguments.removeAll("--trace") > 0)
        model::Trace::setSink([&](const QString& line) { out << line << '\n'; });
    if (arguments.size() < 2) {
        out << "amldump [--trace] FILE.act QUESTION.xml [LEVEL [TYPE]]\n";
        return 2;
    }
    const auto data = model::ActivityData::fromXml(contents(arguments[1]));
    if (!data) {
        out << data.error().message << '\n';
        return 1;
    }
    values::SystemClock clock;
    values::Random random;
    model::Parser parser(std::make_shared<model::ActivityData>(*data), clock, random);
    parser.parse(0, QString::fromUtf8(contents(arguments[0])));
    // Level and type come from the question unless given; a text that is not a number counts as 0.
    const int level = arguments.size() > 2 ? arguments[2].toInt() : data->level;
    const int subtype = arguments.size() > 3 ? arguments[3].toInt() : data->subtype;
    out << model::dumpPage(parser, level, subtype);
    return 0;
}
