/*
 * Turns the answer type key of an activity into the object that handles answers on the board. A
 * table maps each key to a small function that builds one type, and makeAnswerType looks the key
 * up and calls what it finds with the board.
 */
#include "widgets/DragAndDrop/AnswerTypes.h"

#include "model/language/Trace.h"
#include "widgets/DragAndDrop/DDType1075.h"
#include "widgets/DragAndDrop/DDType1110.h"
#include "widgets/DragAndDrop/DDType77.h"
#include "widgets/DragAndDrop/DDType887.h"
#include "widgets/DragAndDrop/DDType942.h"
#include "widgets/DragAndDrop/DDType98.h"
#include "widgets/DragAndDrop/DDTypeBoard.h"
#include "widgets/DragAndDrop/DDTypeRuler.h"
#include "widgets/DragAndDrop/DDTypeTreasure.h"

namespace widgets {

using Make = std::unique_ptr<DDTypeDefault> (*)(DragAndDrop& board);

// Gives each type a plain function of the same signature, which is what the table can hold. Type
// needs a constructor that takes the board.
template <typename Type>
static std::unique_ptr<DDTypeDefault> make(DragAndDrop& board)
{
    return std::make_unique<Type>(board);
}

std::unique_ptr<DDTypeDefault> makeAnswerType(const QString& key, DragAndDrop& board)
{
    static const QHash<QString, Make> types{
        {"default", make<DDTypeDefault>},
        {"ruler", make<DDTypeRuler>},
        {"board", make<DDTypeBoard>},
        {"boardNA", make<DDTypeBoardNA>},
        {"board8687", make<DDTypeBoard86N87>},
        {"board834", make<DDTypeBoard834>},
        {"treasure", make<DDTypeTreasure>},
        {"table", make<DDTypeTable>},
        {"77", make<DDType77>},
        {"98", make<DDType98>},
        {"1110", make<DDType1110>},
        {"1075", make<DDType1075>},
        {"887", make<DDType887>},
        {"942", make<DDType942>},
    };
    // An empty key gets the default type without a trace.
    if (!key.isEmpty() && !types.contains(key))
        model::Trace::log("DragAndDrop has no answerType ", key, "; the default one takes its place.");
    return types.value(key, make<DDTypeDefault>)(board);
}

} // namespace widgets
