/*
 * Names a course's folder by the SHA-1 of its address, so the same address leads to the same
 * folder.
 */
#include "courses/CourseFile.h"

#include "app/models/MainConfigModel.h"

#include <QCryptographicHash>

namespace courses {

QString courseFolder(const QString& courseUrl)
{
    const QByteArray hash = QCryptographicHash::hash(courseUrl.toUtf8(), QCryptographicHash::Sha1);
    return app::MainConfigModel::COURSE_OFFLINE_LOC + QString::fromLatin1(hash.toHex()) + '/';
}

} // namespace courses
