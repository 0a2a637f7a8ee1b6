/*
 * Describes the messages of login, master data and account transfer as plain structs. A request
 * derives from Endpoint, which ties it to its reply type, and holds its path and key choice in
 * kInfo; a reply derives from Reply. FIELDS names the members of a message, so a new member has to
 * be added both there and as a declaration. Login::Manager creates the start-up requests itself,
 * while transfer requests reach it through credential objects.
 */
#pragma once

#include <vector>

#include "framework/http/endpoint.h"

// What the login, the master data and the account transfer ask of the server.

namespace QRVFW::HttpRequest::Login {

using Http::Endpoint;
using Http::EndpointInfo;
using Http::Key;
using Http::Reply;

// Manager::GetUrl spreads these over the program: base_data_url becomes the server root, the asset
// bundle values go to Ab::Location, and server_id becomes the ending of the keys under which the
// account is stored.
struct GetUrlResponse : Reply<GetUrlResponse> {
  FIELDS(asset_bundle_url, base_data_url, notice_url, asset_bundle_version, server_id)
  std::string asset_bundle_url, base_data_url, notice_url, asset_bundle_version, server_id;
};
struct GetUrlRequest : Endpoint<GetUrlRequest, GetUrlResponse> {
  static constexpr EndpointInfo kInfo{"common/GetUrl.do", Key::Default, 5, false, "root"};
  FIELDS(check_code, platform)
  std::string check_code;
  int platform = 0;
};

// Manager accepts the reply only when account_id and uuid are both non-empty; an empty transfer_id
// passes.
struct RegistAccountResponse : Reply<RegistAccountResponse> {
  FIELDS(account_id, uuid, transfer_id, user_id)
  std::string account_id, uuid, transfer_id;
  int user_id = 0;
};
struct RegistAccountRequest : Endpoint<RegistAccountRequest, RegistAccountResponse> {
  static constexpr EndpointInfo kInfo{"RegistAccount.do", Key::Default, 5};
  FIELDS(platform)
  int platform = 0;
};

// Has FIELDS but no Reply base, because it is an element of the list in LoginResponse and not a
// message of its own.
struct BaseDataVersion {
  FIELDS(type, version)
  std::string type, version;
};
struct LoginResponse : Reply<LoginResponse> {
  FIELDS(sid, basedata_version, user_id)
  std::string sid;
  std::vector<BaseDataVersion> basedata_version;
  int user_id = 0;
};
struct LoginRequest : Endpoint<LoginRequest, LoginResponse> {
  static constexpr EndpointInfo kInfo{"Login.do", Key::Default, 10};
  // Manager::Login_Init hands its values to Create in the order of this list. Four strings stand
  // side by side, so the compiler can't notice two swapped arguments.
  FIELDS(account, uuid, secure_id, check_code, lang, platform, asset_bundle_version)
  std::string account, uuid, secure_id, check_code;
  int lang = 0, platform = 0;
  std::string asset_bundle_version;
};

#ifndef NDEBUG
// Shares its reply type with RegistAccountRequest, so a change to that reply reaches both. The
// NDEBUG guard has to match the one around ENDPOINTS in the source file, which names this type.
struct DbgRegistAccountRequest : Endpoint<DbgRegistAccountRequest, RegistAccountResponse> {
  static constexpr EndpointInfo kInfo{"dbg/DbgRegistAccount.do", Key::None, 5};
  FIELDS(dbg_account, platform)
  std::string dbg_account;
  int platform = 0;
};
struct DbgLoginRequest : Endpoint<DbgLoginRequest, LoginResponse> {
  static constexpr EndpointInfo kInfo{"dbg/DbgLogin.do", Key::Default, 10};
  FIELDS(account, secure_id, check_code, lang, platform)
  std::string account, secure_id, check_code;
  int lang = 0, platform = 0;
};
#endif

struct GetBaseDataResponse : Reply<GetBaseDataResponse> {
  FIELDS(data)
  std::string data;  // Base64 of the compressed document
};
struct GetBaseDataRequest : Endpoint<GetBaseDataRequest, GetBaseDataResponse> {
  // The one endpoint here with Key::Account. Login_Init stores the account as
  // Http::Manager::AccountEncryptKey after a successful login.
  static constexpr EndpointInfo kInfo{"GetBaseData.do", Key::Account, 10};
  FIELDS(type)
  std::string type;
};

struct AccountTransferPasswordRegistResponse : Reply<AccountTransferPasswordRegistResponse> {
  // Nothing to read here: the outcome is in the code and message that HttpFinished delivers beside
  // the reply.
  FIELDS()
};
struct AccountTransferPasswordRegistRequest
    : Endpoint<AccountTransferPasswordRegistRequest, AccountTransferPasswordRegistResponse> {
  static constexpr EndpointInfo kInfo{"common/AccountTransferPasswordRegist.do", Key::None, 10, true};
  FIELDS(transfer_id, password, uuid, secure_id)
  std::string transfer_id, password, uuid, secure_id;
};

// Brings no transfer_id, unlike the Twitter reply, because the request already carries one.
// Manager takes the new identity from the credential and not from this struct.
struct AccountTransferResponse : Reply<AccountTransferResponse> {
  FIELDS(account_id, uuid, year, month, day)
  std::string account_id, uuid;
  int year = 0, month = 0, day = 0;
};
struct AccountTransferRequest : Endpoint<AccountTransferRequest, AccountTransferResponse> {
  static constexpr EndpointInfo kInfo{"common/AccountTransfer.do", Key::Default, 10};
  FIELDS(transfer_id, password, secure_id, platform)
  std::string transfer_id, password, secure_id;
  int platform = 0;
};

struct CheckAccountTransferResponse : Reply<CheckAccountTransferResponse> {
  // The flags are integers that start at 0, so a flag that was not filled in reads as not set.
  FIELDS(flag_other_platform, flag_cross_platform_disabled)
  int flag_other_platform = 0, flag_cross_platform_disabled = 0;
};
struct CheckAccountTransferRequest : Endpoint<CheckAccountTransferRequest, CheckAccountTransferResponse> {
  static constexpr EndpointInfo kInfo{"common/CheckAccountTransfer.do", Key::Default, 10};
  FIELDS(account, password, uuid)
  std::string account, password, uuid;
};

}  // namespace QRVFW::HttpRequest::Login

namespace QRVFW::HttpRequest::Twitter {

using Http::Endpoint;
using Http::EndpointInfo;
using Http::Key;
using Http::Reply;

struct AccountTransferTwitterRegistResponse : Reply<AccountTransferTwitterRegistResponse> {
  FIELDS()
};
struct AccountTransferTwitterRegistRequest
    : Endpoint<AccountTransferTwitterRegistRequest, AccountTransferTwitterRegistResponse> {
  static constexpr EndpointInfo kInfo{"common/twitter/AccountTransferTwitterRegist.do", Key::None, 10, true};
  FIELDS(tw_user_id, uuid, secure_id, tw_token)
  std::string tw_user_id, uuid, secure_id, tw_token;
};

struct AccountTransferTwitterResponse : Reply<AccountTransferTwitterResponse> {
  FIELDS(account_id, uuid, transfer_id, year, month, day)
  std::string account_id, uuid, transfer_id;
  int year = 0, month = 0, day = 0;
};
// The Twitter user id and token stand in for the transfer id and password of
// AccountTransferRequest, which is why the reply has to supply the transfer_id.
struct AccountTransferTwitterRequest
    : Endpoint<AccountTransferTwitterRequest, AccountTransferTwitterResponse> {
  static constexpr EndpointInfo kInfo{"common/twitter/AccountTransferTwitter.do", Key::Default, 10};
  FIELDS(tw_user_id, secure_id, platform, tw_token)
  std::string tw_user_id, secure_id;
  int platform = 0;
  std::string tw_token;
};

}  // namespace QRVFW::HttpRequest::Twitter
