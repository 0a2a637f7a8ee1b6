/*
 * Passes the login and account transfer request types to the ENDPOINTS macro, with the two Dbg
 * requests added only in builds that leave NDEBUG undefined.
 */
#include "framework/account/endpoints.h"

#include "framework/http/endpoint_fields.h"

using namespace QRVFW::HttpRequest::Login;
using namespace QRVFW::HttpRequest::Twitter;

ENDPOINTS(GetUrlRequest, RegistAccountRequest, LoginRequest, GetBaseDataRequest, AccountTransferRequest,
          CheckAccountTransferRequest, AccountTransferPasswordRegistRequest,
          AccountTransferTwitterRegistRequest, AccountTransferTwitterRequest)
#ifndef NDEBUG
ENDPOINTS(DbgRegistAccountRequest, DbgLoginRequest)
#endif
