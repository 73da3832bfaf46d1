// The invoice of the weekly buyer: everything on his list line by line, what it brings, and the deal.
#pragma once

class ShopFront;

namespace MerchantInvoice {

void show_batch(ShopFront& front);

}  // namespace MerchantInvoice
