/*
 * Lists the nine shop, item, currency and recovery requests; the using directives let ENDPOINTS
 * name them without their namespaces.
 */
#include "game/api/player/shop.h"

#include "framework/http/endpoint_fields.h"

using namespace HttpRequest::ItemShop;
using namespace HttpRequest::Item;
using namespace HttpRequest::CpShop;
using namespace HttpRequest::Recovery;

ENDPOINTS(ShopRequest, ItemShopListRequest, ItemShopTabListRequest, ItemShopExecRequest, ItemListRequest,
          UseItemRequest, CpShopListRequest, CpShopExecRequest, ShopRecoveryListRequest)
