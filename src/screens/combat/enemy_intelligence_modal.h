// A card about an enemy of the coming fight: what he looks like, how strong he is there, and how he fights.
#pragma once

#include "base/value.h"
#include "screens/kit/field_modal.h"

class EnemyIntelligenceModal : public FieldModal {
public:
    // In place of the one that is open there. It goes when it is closed.
    static void show(Node& page, const Value& battle, const Value& enemy);
    static void dismiss(Node& page);

    EnemyIntelligenceModal(const Value& battle, const Value& enemy);
};
