// The command that plays stories on a stage: the game in build/story, a test page in tests.
#pragma once

#include "story/story.h"

int tell_stories(Stage& stage, int count, char** words);
