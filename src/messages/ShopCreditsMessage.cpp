/*
 * Builds and fills the pop-up that lists a student's new credits. The constructor sets up the
 * fixed frame: a title, a row of face, certificate picture and lines, and the close button. The
 * two setters fill it afterwards, in either order, since they touch different children. Closing
 * hides the box and then runs the close command.
 */
#include "messages/ShopCreditsMessage.h"

#include "messages/PopupActions.h"
#include "platform/style/Texts.h"

namespace messages {

using controls::Label;

// By the kind of certificate.
struct CertificateLook
{
    QString text;
    QString picture;
};
// Indexed by the enum's value, so the entries must keep the order NoCertificate, Bronze, Silver,
// Gold: Silver is 2 and finds "silverCertificate".
static const CertificateLook& lookOf(ShopCreditLines::Certificate certificate)
{
    static const CertificateLook looks[]{{},
                                         {"EarnedABronzeCertificate", "bronzeCertificate"},
                                         {"EarnedASilverCertificate", "silverCertificate"},
                                         {"EarnedAGoldCertificate", "goldCertificate"}};
    return looks[certificate];
}

ShopCreditsMessage::ShopCreditsMessage(FaceMaker makeFace)
    : m_makeFace(std::move(makeFace))
    , m_title(style::text("Credits_Title"))
    , m_certificateIcon({}, controls::Image::Fit::Whole)
    , m_close(style::text("Close"))
{
    setStyleName("Shop_Credit_Message activity_FontColor");
    const double padding = styleNumber("padding", 32);
    layOutInColumn(Qt::AlignHCenter, {padding, padding, padding, padding});
    setGap(20);
    m_title.setStyleName("messageTitle");
    add(m_title);

    auto& content = make<display::Group>();
    content.layOutInRow(Qt::AlignVCenter);
    content.setGap(28);
    content.add(m_faceHolder);
    content.add(m_certificateIcon);
    m_lines.layOutInColumn();
    m_lines.setGap(10);
    content.add(m_lines);
    m_close.answerToEnter();
    add(m_close);
}

void ShopCreditsMessage::setFaceSetting(const QString& setting)
{
    // A new face replaces and destroys the one before; an empty setting or an empty maker leaves
    // none. The box owns the face, and the holder is just handed a reference.
    m_face = setting.isEmpty() || !m_makeFace ? nullptr : m_makeFace(setting);
    m_faceHolder.setIncludeInLayout(m_face != nullptr);
    if (!m_face)
        return;
    // Pictures may still be on their way: the room for the face does not wait for them.
    const double side = styleNumber("faceSize", 130);
    m_faceHolder.setSize(side, side);
    m_face->setSize(side, side);
    m_faceHolder.add(*m_face);
}

void ShopCreditsMessage::addLine(const QString& textKey, int points, const QString& styleName)
{
    auto& line = m_lines.make<display::Group>();
    line.layOutInRow(Qt::AlignVCenter);
    line.setGap(16);
    auto& caption = line.make<Label>(style::text(textKey));
    caption.setStyleName(styleName);
    caption.setWidth(styleNumber("captionWidth", 290));
    // Without points the label is still made, but empty, so the line keeps its two columns. That
    // happens for a certificate whose type is known but not its credits.
    auto& number = line.make<Label>(points > 0 ? style::text("pointsInput", {QString::number(points)}) : "");
    number.setStyleName(styleName);
    number.setStyle("textAlign", "right");
    number.setWidth(64);
}

void ShopCreditsMessage::setShopCreditData(const ShopCreditLines& lines)
{
    // Earlier lines go first, so a second call replaces the list instead of adding to it.
    m_lines.clear();
    const bool hasCertificate = lines.certificate != ShopCreditLines::NoCertificate;
    m_certificateIcon.setVisible(hasCertificate);
    m_certificateIcon.setIncludeInLayout(hasCertificate);
    if (hasCertificate) {
        const double side = styleNumber("certificateSize", 110);
        m_certificateIcon.setSize(side, side);
        m_certificateIcon.setPictureName(lookOf(lines.certificate).picture);
        addLine(lookOf(lines.certificate).text, lines.certificatePoints, "creditLine");
    }
    if (lines.highScore > 0)
        addLine("AchievedAHighScore", lines.highScore, "creditLine");
    if (lines.game > 0)
        addLine("WonAGame", lines.game, "creditLine");
    // The total is written whatever it is. Gold at 250, a high score at 10 and a game at 5 give
    // three lines above a total of 265.
    addLine("Total_Credits", lines.total, "creditTotal");
}

void ShopCreditsMessage::onCloseSelected()
{
    hide();
    runCommander(PopupActions::CLOSE);
}

} // namespace messages
