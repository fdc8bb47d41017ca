#pragma once

#include "platform/controls/Image.h"
#include "platform/display/Group.h"
#include "shell/database/FacesDbSql.h"

#include <map>

namespace shell {

// An avatar face, drawn from a setting of 16 fields such as "M|4|2|5|1|3|6|7|2|8|3|1|2|9|4|11": a stack of
// pictures, one for each part. "c|1" to "c|3" are the computer's own faces. It is 300 points wide and high
// unless it gets another size.
class DatabaseFaceHolder : public display::Group
{
    Q_OBJECT

public:
    explicit DatabaseFaceHolder(FacesDbSql& faces);

    // A setting that tells no face gives a random one.
    void setFace(const QString& setting);
    // Of the face shown, a random one included.
    QString getFaceSetting() const { return m_faceSetting; }

    // "M", "F", or either.
    static QString generateRandomFace(const QString& gender = {});

private:
    void showComputerFace(const QString& number);
    void loadFace();
    void load(const QString& part, const QString& key);

    FacesDbSql& m_faces;
    QString m_faceSetting;
    std::map<QString, controls::Image*> m_layers; // by part
    std::map<QString, net::Network::Transfer> m_transfers;
    controls::Image* m_computer;
};

} // namespace shell
