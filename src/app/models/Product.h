#pragma once

#include <QList>
#include <QString>

// The maker's products, by the ids that a sign-in names them with.
namespace app::Product {

enum : int { Veltrano = 1, Quorra = 2, Lettrova = 3, Glyphrun = 4 };

QString getString(int id); // "Unknown" for any other

struct ProductType
{
    int value;
    QString label;
};
// For choosing one from a list.
QList<ProductType> ProductTypeCollection();

} // namespace app::Product
