/*
 * Opens a message box without waiting and, once it has finished, hands on one function at most:
 * that of the pressed button or the one for dismissal.
 */
#include "platform/alert/Dialog.h"

#include "platform/values/EventLoopEntry.h"

#include <QApplication>
#include <QMessageBox>
#include <QPushButton>

namespace alert {

bool SystemDialog::isSupported() const
{
    return QSysInfo::productType() == "android";
}

bool SystemDialog::show(const QString& title, const QString& text, const QList<Button>& buttons,
                        const std::function<void()>& dismissed)
{
    auto* box = new QMessageBox(qApp->activeWindow());
    box->setAttribute(Qt::WA_DeleteOnClose);
    // Texts may come from a server.
    box->setTextFormat(Qt::PlainText);
    box->setWindowTitle(title);
    // Without a title the text takes the main line, so that it does not stand below an empty one.
    box->setText(title.isEmpty() ? text : title);
    box->setInformativeText(title.isEmpty() ? QString() : text);
    QHash<QAbstractButton*, std::function<void()>> actions;
    for (const auto& button : buttons)
        actions[box->addButton(button.label, QMessageBox::AcceptRole)] = button.pressed;
    QObject::connect(box, &QMessageBox::finished, qApp, [box, actions, dismissed] {
        // A button without a function is still found here, so its press does not count as a
        // dismissal.
        const auto action =
            actions.contains(box->clickedButton()) ? actions[box->clickedButton()] : dismissed;
        if (action)
            values::fromEventLoop(action);
    });
    box->open();
    return true;
}

} // namespace alert
