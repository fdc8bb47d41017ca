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

void SystemDialog::show(const QString& title, const QString& text, const QList<Button>& buttons)
{
    auto* box = new QMessageBox(qApp->activeWindow());
    box->setAttribute(Qt::WA_DeleteOnClose);
    // Texts may come from a server.
    box->setTextFormat(Qt::PlainText);
    box->setWindowTitle(title);
    box->setText(title.isEmpty() ? text : title);
    box->setInformativeText(title.isEmpty() ? QString() : text);
    QHash<QAbstractButton*, std::function<void()>> actions;
    for (const auto& button : buttons)
        actions[box->addButton(button.label, QMessageBox::AcceptRole)] = button.pressed;
    QObject::connect(box, &QMessageBox::buttonClicked, qApp, [actions](QAbstractButton* pressed) {
        if (const auto action = actions.value(pressed))
            values::fromEventLoop(action);
    });
    box->open();
}

} // namespace alert
