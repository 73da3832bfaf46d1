#pragma once

// A place on a drawing or a picture, in whole pixels.
struct Box {
    int x = 0, y = 0, width = 0, height = 0;
};
