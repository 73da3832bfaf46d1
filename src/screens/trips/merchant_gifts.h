// What the arms dealer would like as a present, above his store, which stays open beneath.
#pragma once

class ExplorationPanel;
class MerchantStore;

namespace MerchantGifts {

void open(ExplorationPanel& panel, MerchantStore& store);

}  // namespace MerchantGifts
