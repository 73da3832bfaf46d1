// A new folder, in which the game keeps its files while a test, a story or a measurement lasts. It goes with
// this object, however that ends. What killed processes left behind goes when the next one is made.
#pragma once

#include <string>

class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;

    const std::string path;  // with a slash at the end
};
