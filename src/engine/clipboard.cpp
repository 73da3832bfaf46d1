#include "engine/clipboard.h"

#include <SDL.h>

static std::string own;

std::string Clipboard::text() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return own;
    char* copy = SDL_GetClipboardText();
    std::string text = copy ? copy : "";
    SDL_free(copy);
    return text;
}

void Clipboard::set_text(const std::string& text) {
    own = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}
