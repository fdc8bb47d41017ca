#pragma once

#include "platform/amf/Record.h"
#include "platform/values/Result.h"

// The remoting packet: calls and their answers, sent by HTTP POST as "application/x-amf".
namespace amf {

struct Header
{
    QString name;
    bool mustUnderstand = false;
    QVariant value;
};

// A call has a response name, and the list of its arguments as body. An answer has none; its target is the
// call's response name followed by "/onResult" or "/onStatus".
struct Message
{
    QString target;
    QString response;
    QVariant body;
};

struct Packet
{
    int version = 3;
    QList<Header> headers;
    QList<Message> messages;
};

QByteArray writePacket(const Packet& packet);
Result<Packet> readPacket(const QByteArray& bytes);

// A fault as the services tell it, in the older or the newer member names.
struct Fault
{
    QString code;
    QString description;
    QString details; // often a stack trace: for the log only
};

// The packet of one call, and what its answer holds.
QByteArray writeCall(const QString& target, const QVariantList& arguments);
struct Answer
{
    QVariant result;
    std::optional<Fault> fault;
};
Result<Answer> readAnswer(const QByteArray& bytes);

// What a service sends back for one message.
Message resultOf(const Message& call, const QVariant& result);
Message faultOf(const Message& call, const Fault& fault);

} // namespace amf
