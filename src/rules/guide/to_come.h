// Guiding a new player, until it comes.
#pragma once

class Trading;

namespace TutorialProgress {

// Makes the customer at the counter one to learn selling from, while there is something to learn.
inline void prepare_customer(Trading& /*trading*/) {}

}  // namespace TutorialProgress
