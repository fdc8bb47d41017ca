/*
 * Builds a keypad of buttons and reports presses as codes through keyPressed(). The basic keys are
 * made once in the constructor, while the letter keys are thrown away and made anew when the
 * model's pronumerals change; both kinds are children of m_keys, and placeKeys() arranges them in
 * rows. The model's flag decides whether the keys or the character is seen.
 */
#include "player/components/Keypad.h"

#include "platform/display/Tween.h"
#include "player/components/KeypadEvent.h"
#include "player/getLocalText.h"

namespace player {

using controls::Button;

// Nine letters fill two rows, of five and four; letters beyond them get no key.
static constexpr int MOST_PRONUMERALS = 9;
static constexpr double GAP = 10;

namespace {

struct Key
{
    QString code;
    QString label;
    const char* style = "keypadKey";
};

} // namespace

static const QList<QList<Key>>& basicKeys()
{
    static const auto digit = [](int number) { return Key{QString::number(number), {}}; };
    static const QList<QList<Key>> rows{
        {digit(7), digit(8), digit(9)},
        {digit(4), digit(5), digit(6)},
        {digit(1), digit(2), digit(3)},
        {{KeypadEvent::SYMBOL_POSSITIVENEGATIVE, "+/−", "keypadSign"},
         digit(0),
         {KeypadEvent::CHAR_dot, "Dot"}},
        {{KeypadEvent::KEY_CLEAR, "Clear", "keypadClear"}, {KeypadEvent::KEY_DELETE, "", "keypadBackspace"}}};
    return rows;
}

Keypad::Keypad(ActivityModel& activityModel)
    : m_model(activityModel)
    , m_character("character", controls::Image::Fit::Whole)
{
    setLayout(std::make_unique<display::OwnLayout>([this](QSizeF size) { placeParts(size); }));
    m_keys.setLayout(std::make_unique<display::OwnLayout>([this](QSizeF size) { placeKeys(size); }));
    add(m_character);
    add(m_keys);
    for (const QList<Key>& keys : basicKeys()) {
        m_rows.append(QList<Button*>());
        // Digits leave their label null and so show their code. The test is for null and not for
        // empty, so that a key can be given an empty label.
        for (const Key& key : keys)
            m_rows.last().append(&addKey(key.code, key.label.isNull() ? key.code : key.label, key.style));
    }
    // The key is found by the name that addKey() builds, so the prefix must be the same in both
    // places. m_point is used later without a check, so the basic keys must keep this one.
    m_point = m_keys.find<Button>("id" + KeypadEvent::CHAR_dot);
    connect(&m_model, &ActivityModel::pronumeralsChanged, this, &Keypad::showPronumerals);
    connect(&m_model, &ActivityModel::showKeypadChanged, this, &Keypad::showKeys);
    connect(&m_model, &ActivityModel::keypadGlowWanted, this, &Keypad::glow);
    // The last answer box may have switched it off, and a web page has none to switch it on again.
    connect(&m_model, &ActivityModel::currentStateChanged, this, [this] {
        if (m_model.currentState() == PanelState::HtmlView)
            m_point->setEnabled(true);
    });
    // The signals will not repeat what the model already holds, so it is read once here.
    showPronumerals();
    showKeys();
}

Button& Keypad::addKey(const QString& code, const QString& label, const QString& style)
{
    auto& key = m_keys.make<Button>(getLocalText(label));
    key.setName("id" + code);
    key.setStyleName(style);
    connect(&key, &DisplayObject::pressed, this, [this, code] { emit keyPressed(code); });
    return key;
}

void Keypad::showPronumerals()
{
    // The list is emptied first, so a layout that runs meanwhile finds no key that is about to go.
    for (Button* key : std::exchange(m_pronumerals, {})) {
        key->removeFromContainer();
        key->deleteLater(); // the change may come from this very key's press
    }
    for (const QString& letter : m_model.pronumerals().mid(0, MOST_PRONUMERALS))
        m_pronumerals.append(&addKey(letter, letter, "keypadLetter"));
    // The number of rows may have changed, and with it the height of the basic keys too.
    m_keys.invalidateLayout();
}

void Keypad::showKeys()
{
    m_keys.setVisible(m_model.showKeypad());
    m_character.setVisible(!m_model.showKeypad());
}

void Keypad::attend(bool takesDecimals)
{
    // The point is switched first because glow() passes over disabled keys.
    m_point->setEnabled(takesDecimals);
    glow();
}

void Keypad::glow()
{
    for (DisplayObject* key : m_keys.children()) {
        // The cast relies on m_keys holding nothing but the buttons that addKey() makes.
        if (static_cast<Button*>(key)->isEnabled()) // the light would shine through a faded one
            key->setGlow({.colour = QColor(0x00, 0x00, 0xFF), .blur = 14, .strength = 2});
    }
    // The tween moves nothing and serves as a timer of half a second. At its end the children are
    // looked up afresh, since letter keys may have been replaced in the meantime.
    connect(&display::play(display::Tween{.target = &m_keys, .seconds = 0.5, .step = [](double) {}}),
            &display::Animation::ended, &m_keys, [this] {
                for (DisplayObject* key : m_keys.children())
                    key->clearGlow();
            });
}

void Keypad::faceCharacter(int direction)
{
    m_facing = direction;
    m_character.setScaleX(direction);
    invalidateLayout();
}

// The rows share the height; the letters stand above the digits, five to a row.
void Keypad::placeKeys(QSizeF size)
{
    QList<QList<Button*>> rows;
    constexpr int lettersInRow = 5;
    for (qsizetype i = 0; i < m_pronumerals.size(); i += lettersInRow)
        rows.append(m_pronumerals.mid(i, lettersInRow));
    rows += m_rows;
    // Seven letters make two rows above the five basic ones; with a height of 480 each row gets
    // (480 - 6 * 10) / 7 = 60. The width is shared out row by row: at 320, three keys are 100 wide
    // and two are 155.
    const double height = (size.height() - GAP * double(rows.size() - 1)) / double(rows.size());
    for (qsizetype row = 0; row < rows.size(); ++row) {
        const auto count = double(rows[row].size());
        const double width = (size.width() - GAP * (count - 1)) / count;
        for (qsizetype column = 0; column < rows[row].size(); ++column) {
            rows[row][column]->setPos(double(column) * (width + GAP), double(row) * (height + GAP));
            rows[row][column]->takeSize({width, height});
        }
    }
}

void Keypad::placeParts(QSizeF size)
{
    m_keys.takeSize({size.width(), size.height()});
    m_character.takeSize({size.width(), size.height()});
    // Mirrored by a scale of -1, the picture reaches leftwards from its position, so it has to
    // start at the right edge to cover the same area.
    m_character.setPos(m_facing > 0 ? 0 : size.width(), 0);
}

} // namespace player
