#pragma once

#include "platform/controls/BorderBox.h"
#include "platform/controls/Label.h"
#include "platform/controls/Spinner.h"

namespace shell {

// The busy overlay: a card with a spinner and a line of text, in the middle of everything.
class LoadingView : public display::Group
{
    Q_OBJECT

public:
    LoadingView();

    void setVisible(bool visible) override;
    QString message() const { return m_busyMessage.text(); }
    void setMessage(const QString& message);

private:
    controls::BorderBox m_card;
    controls::Spinner m_spinner;
    controls::Label m_busyMessage;
};

} // namespace shell
