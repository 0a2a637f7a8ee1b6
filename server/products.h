#pragma once

#include <vector>

#include "framework/purchase/endpoints.h"

namespace server {

// What is sold for money.
const std::vector<QRVFW::HttpRequest::InAppPurchase::IapProductData>& products();

}  // namespace server
