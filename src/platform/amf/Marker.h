/*
 * Names the type bytes that stand before values in AMF 3 and AMF 0.
 */
#pragma once

#include <QtGlobal>

namespace amf {

// The order is the format: counting runs from Undefined at 0 to Dictionary at 17, so a new entry
// in between would shift the rest.
enum class Marker3 : quint8 {
    Undefined,
    Null,
    False,
    True,
    Integer,
    Double,
    String,
    XmlDocument,
    Date,
    Array,
    Object,
    Xml,
    ByteArray,
    IntVector,
    UintVector,
    DoubleVector,
    ObjectVector,
    Dictionary,
};

enum class Marker0 : quint8 {
    Number = 0x00,
    Boolean = 0x01,
    String = 0x02,
    Object = 0x03,
    Null = 0x05,
    Undefined = 0x06,
    Reference = 0x07,
    EcmaArray = 0x08,
    ObjectEnd = 0x09,
    StrictArray = 0x0A,
    Date = 0x0B,
    LongString = 0x0C,
    Unsupported = 0x0D,
    XmlDocument = 0x0F,
    TypedObject = 0x10,
    Amf3 = 0x11,
};

} // namespace amf
