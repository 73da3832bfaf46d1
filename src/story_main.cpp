// build/story: plays the game by script, see docs/stories.md.
#include "story/game_on_stage.h"
#include "story/tell_stories.h"

int main(int count, char** words) {
    GameOnStage game;
    return tell_stories(game, count, words);
}
