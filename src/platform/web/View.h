#pragma once

#include <QObject>
#include <QPixmap>
#include <QTransform>
#include <QUrl>
#include <functional>
#include <memory>

namespace web {

// A web page laid over the application. It may be destroyed at any time, also inside its own signals and
// inside mayNavigate. Loads are numbered from 1; a later load makes the signals of earlier ones fall silent.
class View : public QObject
{
    Q_OBJECT
public:
    View();

    // Asked before the page goes to another address, by links and scripts alike, but not for load().
    // Answering false leaves the page as it is. Pages call the application through addresses of the
    // application's own schemes, which arrive here and are never followed; frames within it cannot.
    std::function<bool(const QUrl& address)> mayNavigate;

    // Where there are any, local pages read only what lies in these folders, by whatever way they name it.
    QStringList readableFolders;
    bool mayRead(const QUrl& file) const;

    // For pages that get a session's token or a typed password: wherever they lead, another host is asked by
    // https, as for all calls.
    bool isConfidential = false;

    // There is no other window: a link that wants one does nothing, or leads the page itself there.
    bool followsNewWindows = false;

    int load(const QUrl& address); // gives the load's number
    // What was loaded last, wherever the page has led since.
    QUrl requestedAddress() const { return m_requestedAddress; }
    // The same, or where its host has sent that load on: that is the page that was asked for.
    QUrl loadedAddress() const { return m_loadedAddress; }
    // Until that is there or has failed.
    bool isLoading() const { return m_isLoading; }
    virtual QUrl address() const = 0;
    virtual void stop() = 0;
    virtual bool goBack() = 0; // false when there is no page to go back to
    virtual void run(const QString& script) = 0;

    // In points of the stage, by the scale larger or smaller than the page was made. The page keeps its place
    // there when the window gets another size.
    virtual void setRectangle(const QRectF& rectangle, double scale = 1) = 0;
    // An area of something that stands on the stage.
    void placeWithin(const QTransform& toStage, const QRectF& area);
    virtual void setVisible(bool visible) = 0;
    virtual QPixmap snapshot() = 0;

signals:
    void loaded(int load);
    void failed(int load);
    void addressChanged(const QUrl& address);

protected:
    virtual int start(const QUrl& address) = 0;
    void setLoadedAddress(const QUrl& address) { m_loadedAddress = address; }

private:
    QUrl m_requestedAddress;
    QUrl m_loadedAddress;
    bool m_isLoading = false;
};

// Makes the web views and hides all of them while something of the application must lie on top.
class Browser
{
public:
    virtual ~Browser() = default;
    virtual std::unique_ptr<View> makeView() = 0;
    // Its pages share nothing with others, and nothing of them is kept: for what a student signs in to.
    virtual std::unique_ptr<View> makePrivateView() = 0;
    // The signed-in student's pages share what they store and have fetched with one another, until the
    // student is forgotten.
    virtual std::unique_ptr<View> makeStudentView() = 0;
    virtual void forgetStudent() = 0;
    virtual void setCovered(bool covered) = 0;
};

} // namespace web
