#include "rules/trade/buy_sign.h"

namespace BuySign {

bool valid_saved(const Value& tags) { return tags.is_list(); }
std::string configure(GameState& /*state*/, const Value& /*choice*/) { return "请将求购牌放在店内。"; }
Dict offer(const std::string& /*kind*/, Int /*day*/, Int /*grade*/) { return {}; }

}  // namespace BuySign
