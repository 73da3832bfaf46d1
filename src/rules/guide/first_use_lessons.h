// What is explained when the player first comes to it: seven lessons of a few steps each, in
// content/lessons.tsv. One is given at a time. What he has learnt is remembered in the record of his course,
// "context_guides"; a lesson that he puts away waits there for him.
//
// Like those of the course, changes of the record are new records.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/value.h"

class GameState;

struct Lesson {
    struct Step {
        std::string id, text;
        List targets;        // what he has to see for it
        List places;         // where it is given
        bool waits = false;  // until he has done it
    };
    std::string id, title;
    std::vector<Step> steps;

    Int place_of(const std::string& step) const;  // from 0; -1 for none of its steps
};

namespace FirstUseLessons {

const std::vector<Lesson>& all();
const Lesson* find(const std::string& id);

const Lesson* given(const Value& record);                     // the one that he is in, or null
Value entry(const Value& record, const std::string& lesson);  // nothing before it has begun
// {status: "active", "paused" or "done", step, owner: of the facility that it is about, departed}

// A lesson that begins, of its own accord or because the player asked for it again. Nothing: it doesn't, for
// he knows it, or has put it away.
std::optional<Dict> begun(const GameState& state, const std::string& lesson, Int owner, bool asked_for);
Dict at_step(const Value& record, const std::string& step);
Dict with(const Value& record, const std::string& key, const Value& value);  // in the entry of the one given
Dict ended(const Value& record, const std::string& status);                  // "done" or "paused"
Dict forgotten(const Value& record);  // the one given, which will begin by itself once more

// The fisherman's own, which he gives once.
bool knows_fishing(const Value& record);
Dict with_fishing(const Value& record);

// What there is to know before a fight is a part of the first outing, and is told before the first fight also
// when that comes later.
bool explains_fight(const Value& record);
Dict with_fight(const Value& record);

// Who had finished the first course has had two of the lessons with it. Nothing: it isn't one of those.
std::optional<Dict> migrated(const Value& record);

}  // namespace FirstUseLessons
