#pragma once

#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"
#include "platform/controls/List.h"
#include "platform/display/Tween.h"

namespace login {

// A list of entries that rolls down below a field at the press of a button, and up again at a choice or a
// press anywhere else. It takes two entries to be of use.
class CalloutBox : public controls::BorderBox
{
    Q_OBJECT

public:
    using Filter = std::function<bool(const QString&)>;

    // A press on the field leaves the list open, so that typing can narrow it down.
    CalloutBox(controls::Button& opener, display::DisplayObject& field, double rowHeight);

    // Texts, or objects whose member of the label field is the text.
    void setDataList(const QVariantList& entries);
    void setLabelField(const QString& member) { m_labelField = member; }
    // By the entry's text; none shows all. The list keeps its height.
    void setFilter(const Filter& filter);
    // How many rows show at most. Unless it is set these are three and a half: the part tells that there is
    // more.
    int maxDisplayLen() const { return m_maxDisplayLen; }
    void setMaxDisplayLen(int rows) { m_maxDisplayLen = rows; }
    // Handed back for an entry without a text.
    void setPrompt(const QString& prompt) { m_prompt = prompt; }
    QVariant selectedItem() const { return m_list.selectedItem(); }
    int selectedIndex() const { return m_list.selectedIndex(); }
    void setSelectedIndex(int index) { m_list.setSelectedIndex(index); }

    bool isUsable() const;
    // Until it has rolled up.
    bool isOpen() const { return isVisible(); }
    double openHeight() const;
    void close();

signals:
    void usableChanged(bool isUsable);
    void openChanged(bool isOpen);
    void chosen(const QString& text);

private:
    QString textOf(const QVariant& entry) const;
    void toggle();
    void open();
    void closeFor(QPointF press);
    void roll(double from, double to);

    QPointer<controls::Button> m_opener;
    QPointer<display::DisplayObject> m_field;
    double m_rowHeight;
    int m_maxDisplayLen = 0;
    QString m_labelField;
    QString m_prompt;
    std::shared_ptr<controls::Collection> m_entries;
    controls::List m_list;
    QPointer<display::Animation> m_rolling;
};

} // namespace login
