/*
 * Page loads are imitated here without an engine: every address goes through show(), which records
 * and announces it, and the private and student makers each mark the view that makeView() has just
 * put last in views.
 */
#include "platform/web/SilentBrowser.h"

namespace web {

void SilentView::navigate(const QUrl& address)
{
    const QPointer<SilentView> guard(this);
    const auto ask = mayNavigate;
    if ((!ask || ask(address)) && guard)
        show(address);
}

int SilentView::start(const QUrl& address)
{
    const int number = ++m_load;
    QMetaObject::invokeMethod(
        this,
        [this, address, number] {
            // A later load or a stop() raises m_load, so a queued call with an older number does
            // nothing.
            if (number == m_load)
                show(address);
        },
        Qt::QueuedConnection);
    return number;
}

void SilentView::show(const QUrl& address)
{
    m_history << address;
    const QPointer<SilentView> guard(this);
    emit addressChanged(address);
    if (guard)
        emit loaded(m_load);
}

bool SilentView::goBack()
{
    if (m_history.size() < 2)
        return false;
    m_history.removeLast();
    // show() appends the address again, so it is taken out first: [A, B] becomes [] and then [A].
    show(m_history.takeLast());
    return true;
}

std::unique_ptr<View> SilentBrowser::makeView()
{
    auto view = std::make_unique<SilentView>();
    views << view.get();
    return view;
}

std::unique_ptr<View> SilentBrowser::makePrivateView()
{
    auto view = makeView();
    views.last()->isPrivate = true;
    return view;
}

std::unique_ptr<View> SilentBrowser::makeStudentView()
{
    auto view = makePrivateView();
    views.last()->student = student;
    return view;
}

} // namespace web
