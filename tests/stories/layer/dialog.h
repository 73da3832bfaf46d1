// A question above everything else. Going back is its first answer.
#pragma once

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/scene.h"

class Dialog : public Layer {
public:
    explicit Dialog(const std::string& title);
    Column& content() { return _content; }
    Button& add_answer(const std::string& caption, std::function<void()> then = nullptr);

    void entered() override;
    bool back() override;

protected:
    void draw(Canvas& canvas) override;

private:
    Panel& _panel;
    Column &_all, &_content;
    Row& _answers;
};
