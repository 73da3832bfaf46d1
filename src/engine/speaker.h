// The sound device. While there is a speaker, what the voices play is heard. The game makes one when it
// starts; tests and stories make none.
#pragma once

#include <AL/alc.h>
#include <map>
#include <memory>
#include <vector>

#include "engine/sound.h"

class Speaker {
public:
    Speaker();  // the system's own device; when there is none, it stays quiet
    Speaker(ALCdevice* device, const ALCint* attributes);
    Speaker(const Speaker&) = delete;
    ~Speaker();
    static Speaker* current();

    void follow(const std::vector<Voice*>& voices);  // in every frame

private:
    class Source;
    ALCdevice* _device;
    ALCcontext* _context = nullptr;
    std::map<const Voice*, std::unique_ptr<Source>> _sources;
    std::vector<std::unique_ptr<Source>> _leaving;  // stopped, and about to be quiet
};
