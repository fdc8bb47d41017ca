#pragma once

#include <QVariant>
#include <memory>

namespace app {

// Goes with a request whose answer counts also when nobody waits for it any more. Whoever may send the
// request again holds its receipt, so the end of an object that was not answered means that the request was
// given up.
class Receipt
{
public:
    virtual ~Receipt() = default;
    virtual void answered(const QVariant& result) = 0;
};

// What a result handler receives.
struct FrameworkResultEvent
{
    QString type; // the method's name followed by "ResultEvent"
    bool bubbles = false;
    QVariant result; // a record, a text or the bytes of a file
    QString operation;
    QVariantList args; // the request's arguments; for files and plain HTTP a list around them
    QString alias;
};

// What a fault handler receives, on the alias's bus or on the global one.
struct FrameworkFaultEvent
{
    static inline const QString SERVICE_ERROR_TYPE = QStringLiteral("SERVICE_ERROR_TYPE");

    QString type;
    bool bubbles = false;
    QVariant fault; // what a plain HTTP request tells about its failure
    QString operation;
    QString url;
    QVariantList args;
    QString alias;
    int errorCode = 0; // a value of ErrorCode
    std::shared_ptr<Receipt> receipt = {};
};

// The text of a failed speech request, for the testers of a QA build.
struct ServiceErrorEvent
{
    QString requestString;
    QString responseString;
};

} // namespace app
