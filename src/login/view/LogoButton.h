#pragma once

#include "platform/controls/Image.h"
#include "platform/controls/Label.h"

#include <array>

namespace login {

// The program's name with three friends who turn up one after another, and the version for those who wait. A
// press plays it again.
class LogoButton : public controls::Control
{
    Q_OBJECT

public:
    explicit LogoButton(const QString& version);

    // In proportion to the pictures' own size.
    void setRatio(double ratio);
    void play();
    // The friends hide.
    void reset();

protected:
    QSizeF measure() override;
    void arrange(QSizeF size) override;

private:
    void fadeIn(size_t index);

    double m_ratio = 1;
    std::array<controls::Image, 4> m_logos;
    controls::Label m_version;
};

} // namespace login
