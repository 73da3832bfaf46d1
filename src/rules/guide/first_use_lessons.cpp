/*
 * Reads the lessons and keeps a shop's progress through them. The progress lives in a record:
 * context_guides holds a lesson's status, step, owner and departed flag, and context_active names
 * the one being given. Functions that change it return a new record, which the caller has to
 * store. A lesson is started or resumed by begun, moved on by at_step, and closed by ended or
 * forgotten.
 */
#include "rules/guide/first_use_lessons.h"

#include <algorithm>

#include "base/content.h"
#include "base/text.h"
#include "rules/guide/tutorial_progress.h"

Int Lesson::place_of(const std::string& step) const {
    const auto found = std::ranges::find(steps, step, &Step::id);
    return found == steps.end() ? -1 : found - steps.begin();
}

namespace FirstUseLessons {

static const Content::Once<std::vector<Lesson>> LESSONS([] {
    std::vector<Lesson> lessons;
    for (const Content::Row& row : Content::Table("lessons.tsv")) {
        const std::string& id = row.text("lesson");
        // Rows of a lesson have to stand together: a new id opens a lesson, so one split by
        // another's rows would become two, of which find gives the first. The title is taken from
        // the opening row.
        if (lessons.empty() || lessons.back().id != id) lessons.push_back({id, row.text("title"), {}});
        if (lessons.back().title.empty()) row.fault("title", "the lesson has none");
        lessons.back().steps.push_back({row.text("step"), row.text("text"), row.words("target"),
                                        row.words("place"), row.whole("waits", 0) != 0});
    }
    return lessons;
});

const std::vector<Lesson>& all() { return *LESSONS; }

const Lesson* find(const std::string& id) {
    const auto found = std::ranges::find(*LESSONS, id, &Lesson::id);
    return found == LESSONS->end() ? nullptr : &*found;
}

const Lesson* given(const Value& record) { return find(record["context_active"]); }

Value entry(const Value& record, const std::string& lesson) { return record["context_guides"][lesson]; }

// Also of a shop that never had a course.
static Dict record_after(const Value& before) {
    // Without a record, one is made whose course counts as done, so lessons can be noted without
    // starting the course.
    if (before.is_dict()) return before;
    return {{"version", 2}, {"active", false}, {"step_id", "done"}, {"fresh", false}, {"sales", 0}};
}

bool knows_fishing(const Value& record) { return record["han_fishing_seen"].flag(); }

Dict with_fishing(const Value& record) {
    Dict next = record_after(record);
    next.set("han_fishing_seen", true);
    return next;
}

bool explains_fight(const Value& record) {
    const Value outing = entry(record, "explore");
    return is_one_of(outing["status"], {"active", "done"}) && !outing["combat_seen"].flag();
}

Dict with_fight(const Value& record) {
    Dict next = record;
    next.edit("context_guides")["explore"]["combat_seen"] = true;
    return next;
}

std::optional<Dict> begun(const GameState& state, const std::string& id, Int owner, bool asked_for) {
    const Value& before = TutorialProgress::record_of(state);
    const Lesson* lesson = find(id);
    const Value past = entry(before, id);
    const bool is_done = past["status"] == "done";
    // Unasked, a lesson that was done or paused does not come back; nullopt tells the caller that
    // nothing changes.
    if (!lesson || (!asked_for && (is_done || past["status"] == "paused"))) return std::nullopt;
    if (!asked_for && before["context_active"] == id) {
        // Already being given: the step stays, and at most the owner is replaced. An owner of 0
        // replaces nobody.
        if (owner == 0 || past["owner"] == Value(owner)) return std::nullopt;
        return with(before, "owner", owner);
    }
    Dict record = record_after(before);
    // Both pointers lead into LESSONS, so comparing addresses compares lessons. The other lesson
    // is paused first, as ended finds it by context_active, which is overwritten below.
    if (given(record) && given(record) != lesson) record = ended(record, "paused");
    if (!record["context_guides"].is_dict()) record.set("context_guides", Dict());
    // Resumes at the recorded step if the lesson still has it. After done, or with an unknown
    // step, it starts at the first one with departed cleared. The entry is written anew, so other
    // keys such as combat_seen are not carried over.
    const bool goes_on = !is_done && lesson->place_of(past["step"]) >= 0;
    record.edit("context_guides")[id] = Dict{{"status", "active"},
                                             {"step", goes_on ? past["step"].text() : lesson->steps[0].id},
                                             {"owner", owner > 0 ? owner : past["owner"].whole()},
                                             {"departed", goes_on && past["departed"].flag()}};
    record.set("context_active", id);
    return record;
}

// Needs a lesson being given, since context_active names the entry to change. This is why ended
// calls it before clearing that name.
Dict with(const Value& record, const std::string& key, const Value& value) {
    Dict changed = record;
    changed.edit("context_guides")[record["context_active"].text()][key] = value;
    return changed;
}

Dict at_step(const Value& record, const std::string& step) { return with(record, "step", step); }

Dict ended(const Value& record, const std::string& status) {
    Dict changed = with(record, "status", status);
    changed.set("context_active", "");
    return changed;
}

Dict forgotten(const Value& record) {
    Dict changed = record;
    // With the entry gone, the lesson counts as never begun and may start unasked again; a status
    // of done or paused would prevent this.
    changed.edit("context_guides").erase(record["context_active"].text());
    changed.set("context_active", "");
    return changed;
}

std::optional<Dict> migrated(const Value& record) {
    // A record that still has a course, or has context_guides already, is left alone, so a second
    // run changes nothing.
    if (record.has("course") || record["step_id"] != "done" || record.has("context_guides"))
        return std::nullopt;
    auto learnt = [](const char* step, Int owner) {
        return Dict{{"status", "done"}, {"step", step}, {"owner", owner}, {"departed", false}};
    };
    Dict lessons{{"sign", learnt("effect", 0)}};
    if (const Int owner = record["owner"].whole(); owner > 0) lessons.set("animal", learnt("butcher", owner));
    Dict changed = record;
    changed.set("context_guides", lessons);
    return changed;
}

}  // namespace FirstUseLessons
