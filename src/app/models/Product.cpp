/*
 * Maps product ids to labels. The list for choosing takes its labels from the same switch, so the
 * two cannot differ, and holds only Veltrano and Lettrova.
 */
#include "app/models/Product.h"

namespace app::Product {

QString getString(int id)
{
    switch (id) {
    case Veltrano:
        return QStringLiteral("Veltrano");
    case Quorra:
        return QStringLiteral("Quorra");
    case Lettrova:
        return QStringLiteral("Lettrova");
    case Glyphrun:
        return QStringLiteral("Glyphrun");
    default:
        return QStringLiteral("Unknown");
    }
}

QList<ProductType> ProductTypeCollection()
{
    return {{Veltrano, getString(Veltrano)}, {Lettrova, getString(Lettrova)}};
}

} // namespace app::Product
