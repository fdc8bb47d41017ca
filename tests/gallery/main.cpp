/*
 * Shows the gallery pages in a window or, given --png, writes them to a folder as pictures. Both
 * ways use the same stage, whose tabs refill one page group, so just one page exists at a time.
 * For pictures a manual clock is put in scope before the stage is built, so movement is caught at
 * a set moment and not at whatever time the machine reaches.
 */
#include "gallery/Pages.h"

#include "platform/controls/Toggle.h"
#include "platform/display/SharedClock.h"
#include "platform/display/StageView.h"
#include "platform/style/Picture.h"
#include "support/ManualClock.h"

#include <QApplication>
#include <QCommandLineParser>
#include <QDir>

// A stage with one button a page along its top and the chosen page below.
class Gallery : public display::Stage
{
public:
    Gallery()
    {
        graphics().beginFill(QColor("#EDF5FC"));
        graphics().drawRect(0, 0, width(), height());
        auto& tabs = make<display::Group>();
        tabs.layOutInRow();
        tabs.setGap(8);
        tabs.setPos(40, 16);
        for (const Page& page : galleryPages()) {
            auto& tab = tabs.make<controls::Toggle>(page.name, "Button");
            tab.setStyle("selectedSkin", "sunUp");
            tab.setStyle("upSkin", "paleUp");
            tab.setStyle("paddingLeft", 6);
            tab.setStyle("paddingRight", 6);
            tab.setStyle("fontSize", 18);
            tab.setWidth(114);
            tab.setStyle("downSkin", "paleDown");
            tab.setStyle("color", "#1F2A44");
            m_tabs.append(&tab);
            // The lambda keeps a reference to the entry in the list itself, so that list must stay
            // in place and unchanged while the gallery lives.
            connect(&tab, &controls::Toggle::toggled, this, [this, &page] { show(page); });
        }
        m_page.setPos(0, 80);
        add(m_page);
        show(galleryPages().first());
    }

    void show(const Page& page)
    {
        m_page.clear();
        // Nothing of the old page may show on the new one.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        page.fill(m_page);
        // Tabs are matched to the page by their label, so two pages of the same name would both
        // look chosen.
        for (controls::Toggle* tab : m_tabs)
            tab->setSelected(tab->label() == page.name);
    }

private:
    QList<controls::Toggle*> m_tabs;
    display::Group m_page;
};

// Writes each page in each density class.
static int writePictures(const QDir& folder)
{
    // The order matters at the end as well: the gallery goes first, then the scope, then the clock
    // they rely on.
    values::ManualClock clock;
    const display::ClockScope scope(clock);
    Gallery gallery;
    if (!folder.mkpath(".")) {
        qCritical("Cannot make the folder %s", qPrintable(folder.path()));
        return 1;
    }
    for (const Page& page : galleryPages()) {
        gallery.show(page);
        // The first round lets the new page settle before time moves, the second handles what the
        // step of the clock has set off.
        QCoreApplication::processEvents();
        clock.advance(700); // what moves is on its way
        QCoreApplication::processEvents();
        for (const auto density : {style::Density::Dpi160, style::Density::Dpi240, style::Density::Dpi320}) {
            const double scale = style::pixelsPerPoint(density);
            // A scale of 1.5 gives a name ending in -240.png, since 160 * 1.5 is 240.
            const QString file = QString("%1-%2.png").arg(page.name.toLower()).arg(160 * scale);
            if (!gallery.snapshot(gallery.contentBounds(), scale).save(folder.filePath(file))) {
                qCritical("Cannot write %s", qPrintable(file));
                return 1;
            }
        }
    }
    return 0;
}

int main(int argc, char** argv)
{
    const QByteArray pngOption = "--png";
    // Qt picks its platform while QApplication is constructed, and the parser needs that object,
    // so the raw arguments are searched beforehand.
    if (std::any_of(argv, argv + argc, [&](const char* argument) { return pngOption == argument; }))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription("Shows every control in its states.");
    parser.addHelpOption();
    const QCommandLineOption png("png", "Writes the pages as pictures instead of showing them.", "folder");
    parser.addOption(png);
    parser.process(application);

    if (parser.isSet(png))
        return writePictures(parser.value(png));
    // Declared before the view, so it outlives the view that refers to it.
    Gallery gallery;
    display::StageView view(gallery);
    view.resize(1280, 752);
    view.show();
    return QApplication::exec();
}
