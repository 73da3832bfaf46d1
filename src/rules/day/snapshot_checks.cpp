#include "rules/day/save_snapshot.h"

const std::string& SaveSnapshot::error() const {
    if (!_error) _error = SnapshotChecks::validation_error(_world);
    return *_error;
}

std::string SnapshotChecks::validation_error(const Value& world) {
    return world["schema"].is_whole(1, SCHEMA) ? "" : "存档版本不兼容。";
}
