/*
 * Hands the ENDPOINTS macro the eleven requests declared in endpoints.h; a request added there
 * belongs in this list too.
 */
#include "framework/purchase/endpoints.h"

#include "framework/http/endpoint_fields.h"

using namespace QRVFW::HttpRequest::InAppPurchase;

ENDPOINTS(CpProductListRequest, CpBuyCheckRequest, UserAgeChangeExecRequest, StartIapPurchaseAppleRequest,
          ConfirmIapUnderAgeRequest, AbortIapPurchaseAppleRequest, StartIapPurchaseGoogleRequest,
          CompleteIapPurchaseGoogleRequest, CompleteIapPurchaseAppleRequest,
          CompleteIapPurchaseGooglePromoRequest, AbortIapPurchaseGoogleRequest)
