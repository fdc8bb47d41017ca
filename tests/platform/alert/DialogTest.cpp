/*
 * Shows a dialog and presses one of its buttons: the text stays plain, only that button's action
 * runs, and the box goes away.
 */
#include "platform/alert/Dialog.h"

#include <QApplication>
#include <QMessageBox>
#include <QPointer>
#include <QPushButton>
#include <QTest>

class DialogTest : public QObject
{
    Q_OBJECT
private slots:
    void closesOnAPressAndRunsItsAction()
    {
        QStringList pressed;
        alert::SystemDialog().show(
            "Title", "<b>as it stands</b>",
            {{"Later", [&] { pressed << "later"; }}, {"Now", [&] { pressed << "now"; }}});
        // The SystemDialog was a temporary and is gone by now, so the box is looked up as the
        // active modal widget.
        const QPointer<QMessageBox> box = qobject_cast<QMessageBox*>(qApp->activeModalWidget());
        QVERIFY(box);
        QCOMPARE(box->textFormat(), Qt::PlainText);
        for (auto* button : box->buttons()) {
            if (button->text() == "Now")
                button->click();
        }
        QCOMPARE(pressed, QStringList{"now"});
        // QPointer turns null on deletion, which may wait for the event loop.
        QTRY_VERIFY(!box);
    }
};

QTEST_MAIN(DialogTest)
#include "DialogTest.moc"
