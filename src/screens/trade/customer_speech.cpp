#include "screens/trade/customer_speech.h"

void CustomerSpeech::say(const Value&) {}
void CustomerSpeech::say_last_line() {}
Routine CustomerSpeech::react(std::string) { co_return; }
void CustomerSpeech::advance() {}
void CustomerSpeech::sync() { (void)_front; }
