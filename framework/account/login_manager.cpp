/*
 * Keeps the player's account on the device and takes it through registration, login and transfer.
 * GetUrl has to succeed first: it stores the request function and the server id that ends the
 * storage keys. Login only sets the mode; the _Init methods of the states then load the account,
 * register one if none is found, return to CheckAccount and log in, and finishLogin reports the
 * result. The transfer methods wait in a routine for their credential, and a finished transfer
 * replaces the identity under the same storage rules.
 */
#include "framework/account/login_manager.h"

#include "framework/assets/location.h"
#include "framework/http/define.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/files/preferences.h"
#include "platform/files/value_file.h"

KNOWN(QRVFW::Login::Manager)

namespace QRVFW::Login {

using namespace HttpRequest::Login;
using platform::Preferences;
using platform::Routine;
using platform::StoredValue;
using platform::ValueFile;
using platform::Wait;

// ---------------------------------------------------------------- who plays here

namespace {
// Prefixes that are completed with a place, so accounts of several servers can lie side by side.
// With the server id "7" the account is under "qrvfw_login_account_7", and one that was left is
// under "qrvfw_login_account_7_left".
constexpr const char *kAccountKey = "qrvfw_login_account_", *kUuidKey = "qrvfw_login_uuid_",
                     *kTransferKey = "qrvfw_login_transfer_id_";
// What a reply is worth that has the code for success but lacks what it is for.
constexpr int kUnusable = -1;
// Messages for the player that go with kUnusable. The first says that the account could not be
// obtained, the second that it could not be stored on the device and that free space should be
// checked.
const std::string kNoAccount = "アカウント情報を取得できませんでした",
                  kNotKept = "アカウント情報を端末に保存できませんでした\n空き容量をご確認ください";
using Code = Common::Server::ResCode;

// The login once more. Preferences are written often, and when they are damaged, the game would take the
// player for a new one.
std::filesystem::path spareFile() { return platform::Folders::persistent() / "login"; }
}  // namespace

// Only writes the values; the flush is left to SaveAccountData, so a caller has to go through that
// afterwards.
void Manager::writeIdentity(const std::string& place) {
  Preferences::write(kAccountKey + place, identity.account);
  Preferences::write(kUuidKey + place, identity.uuid);
  Preferences::write(kTransferKey + place, identity.transferId);
}

bool Manager::SaveAccountData() {
  writeIdentity(serverId_);
  bool isKept = Preferences::flush();  // without them the player is locked out
  // Reads the file before writing it, so that the entries of other servers survive. A failure to
  // write this copy is logged but doesn't change the result, which speaks for the preferences
  // alone.
  platform::StoredValues spare = ValueFile::read(spareFile());
  spare.insert_or_assign(kAccountKey + serverId_, StoredValue(identity.account));
  spare.insert_or_assign(kUuidKey + serverId_, StoredValue(identity.uuid));
  spare.insert_or_assign(kTransferKey + serverId_, StoredValue(identity.transferId));
  if (auto error = ValueFile::write(spareFile(), spare))
    platform::Log::error("the login's second copy can't be written: " + error.message());
  return isKept;
}

void Manager::LeaveAccount() {
  // Has to come before identity is cleared, or empty strings would be put aside. SaveAccountData
  // then empties the normal entries in both stores; if the second copy kept the account,
  // LoadAccountData would bring it back and the next login would not register a new one.
  writeIdentity(serverId_ + "_left");
  identity = {};
  isRefused_ = false;
  SaveAccountData();
}

void Manager::LoadAccountData() {
  identity.account = Preferences::read(kAccountKey + serverId_, std::string());
  identity.uuid = Preferences::read(kUuidKey + serverId_, std::string());
  identity.transferId = Preferences::read(kTransferKey + serverId_, std::string());
  // The preferences win whenever they hold both account and uuid. The second copy is consulted
  // only when one of them is missing.
  if (identity.isWhole()) {
    if (!platform::Files::exists(spareFile())) SaveAccountData();  // an older version has kept only one
    return;
  }
  auto values = ValueFile::read(spareFile());
  auto spare = [&](const char* key) {
    // The subscript adds a missing key, but only to the local map, which is never written back. A
    // value that can't be had as a string counts as empty and makes isWhole fail.
    return values[key + serverId_].get<std::string>().value_or(std::string());
  };
  Identity kept{spare(kAccountKey), spare(kUuidKey), spare(kTransferKey)};
  if (!kept.isWhole()) return;  // there is no account here
  platform::Log::warning("the preferences have lost the login; it comes from its second copy");
  identity = kept;
  // Writes the recovered login back, so that the preferences are whole again at the next load.
  SaveAccountData();
}

// ---------------------------------------------------------------- bootstrap and login

void Manager::GetUrl(HttpRequestDelegate http, platform::Callback<int, const std::string&> finished,
                     std::string checkCode, int languageCodeServer, int languageCodeAb, int platform) {
  http_ = std::move(http);
  checkCode_ = std::move(checkCode);
  languageCode_ = languageCodeServer;
  platform_ = platform;
  // Sent with retry set and logging left on. When the code isn't 0, the server root, server id and
  // asset location stay as they were, and the caller still gets the code and message.
  http_(GetUrlRequest::Create(checkCode_, platform),
        {this,
         [this, finished, languageCodeAb](const auto& reply, int code, const std::string& message) {
           if (code == 0) {
             auto urls = std::static_pointer_cast<GetUrlResponse>(reply);
             Http::Manager::SetServerRoot("sim", urls->base_data_url);
             // Must be set before LoadAccountData, which builds its keys from it.
             serverId_ = urls->server_id;
             LoadAccountData();
             Ab::Location::Initialize(urls->asset_bundle_url, urls->asset_bundle_version,
                                      static_cast<Ab::Language>(languageCodeAb));
           }
           finished(code, message);
         }},
        true, false);
}

void Manager::Login(LoginFinished finished, std::string digestSalt) {
  finished_ = std::move(finished);
  digestSalt_ = std::move(digestSalt);
  mode_.set(State::CheckAccount);
}

// Runs at the start of a login and again after a registration. On a first run the account is
// empty, so the path is CheckAccount, RegistAccount, CheckAccount, Login; a known account goes
// straight to Login.
void Manager::CheckAccount_Init() {
  LoadAccountData();
  // Who plays on with an account that the device hasn't kept loses it.
  if (isNewUser_ && !Preferences::flush()) return finishLogin(kUnusable, kNotKept);
  mode_.set(identity.account.empty() ? State::RegistAccount : State::Login);
}

void Manager::RegistAccount_Init() {
  http_(RegistAccountRequest::Create(platform_),
        {this,
         [this](const auto& reply, int code, const std::string& message) {
           if (code != 0) return finishLogin(code, message);
           auto given = std::static_pointer_cast<RegistAccountResponse>(reply);
           Identity fresh{given->account_id, given->uuid, given->transfer_id};
           // Checked before identity is touched, so a reply with code 0 but no account or uuid
           // leaves nothing behind on the device.
           if (!fresh.isWhole()) return finishLogin(kUnusable, kNoAccount);
           identity = fresh;
           isNewUser_ = true;
           userId = given->user_id;
           // The result can be ignored here: isNewUser_ is already set, so CheckAccount_Init
           // flushes again and stops the login if that fails.
           SaveAccountData();
           mode_.set(State::CheckAccount);
         }},
        true, false);
}

void Manager::Login_Init() {
  auto request = LoginRequest::Create(identity.account, identity.uuid,
                                      Util::GetLoginSecureID(identity.account, digestSalt_), checkCode_,
                                      languageCode_, platform_, Ab::Location::DataVersion());
  request->onError.add(platform::Callback<int, const std::string&>::always([](int code, const std::string&) {
    // Any other error code sets the flag to false, so IsAccountRefused speaks only of the latest
    // error and a dropped connection doesn't look like a refusal.
    isRefused_ = code == Code::UUID_CHECK_FAILURE || code == Code::SECURE_ID_CHECK_FAILURE;
  }));
  http_(request,
        {this,
         [this](const auto& reply, int code, const std::string& message) {
           if (code == 0) {
             isRefused_ = false;
             auto session = std::static_pointer_cast<LoginResponse>(reply);
             // The key, session and user id are all in place before finishLogin calls the caller
             // back, who may send the next request at once.
             Http::Manager::AccountEncryptKey = identity.account;
             sessionId = session->sid;
             userId = session->user_id;
             saveBaseDataVersionType(session->basedata_version);
           }
           finishLogin(code, message);
         }},
        true, false);
}

// The mode returns to None before the callback, because the callback may call Login again and a
// later reset would wipe out its CheckAccount. isNewUser_ is copied before it is cleared and
// survives a failure: if registration succeeds but the first login fails, the next successful
// login still reports a new player.
void Manager::finishLogin(int code, const std::string& message) {
  mode_.set(State::None);
  bool isNewUser = isNewUser_;
  if (code == 0) isNewUser_ = false;
  finished_(isNewUser, code, message);
}

#ifndef NDEBUG
// Empties both stores without putting the account aside under "_left", as LeaveAccount does.
void Manager::DebugRefreshAccount() {
  identity = {};
  SaveAccountData();
}

void Manager::DebugSetAccount(const std::string& account) {
  // One string serves as account and uuid, which is enough for isWhole. The transfer id keeps its
  // former value.
  identity.account = identity.uuid = account;
  SaveAccountData();
}
#endif

// ---------------------------------------------------------------- account transfer

template <class Credential>
Routine Manager::sendWhenReady(std::shared_ptr<Credential> credential, std::function<void()> send) {
  while (!credential->IsRequestReady()) co_yield Wait{0.1f};
  // Reached without any wait if the credential is ready at the start; otherwise it is asked again
  // every 0.1, with no upper limit. Both parameters are taken by value, so the coroutine keeps
  // them alive between the checks.
  send();
}

void Manager::RegistAccountTransferAsync(TransferFinished finished,
                                         std::shared_ptr<IAccountTransferRegist> credential,
                                         const std::string& digestSalt) {
  std::string secureId = Util::GetLoginSecureID(identity.account, digestSalt);
  // Request function and identity are copied now, not when the credential becomes ready. The
  // secure id was made from this same account, so the three values sent stay consistent even if
  // the identity changes during the wait.
  startRoutine(sendWhenReady(credential, [=, http = http_, who = identity] {
    http(credential->CreateRegistRequest(who.account, who.uuid, secureId),
         HttpFinished::always([=](const auto& reply, int code, const std::string& message) {
           // The credential handles the reply first, so its state is up to date when the caller's
           // callback runs.
           credential->HandleRegistResponse(reply, code);
           finished(reply, code, message);
         }),
         false, false);
  }));
}

void Manager::UnregistAccountTransferAsync(TransferFinished finished,
                                           std::shared_ptr<IAccountTransferUnregist> credential,
                                           const std::string& digestSalt) {
  std::string secureId = Util::GetLoginSecureID(identity.account, digestSalt);
  // Takes the same copies as the registration, for the same reason.
  startRoutine(sendWhenReady(credential, [=, http = http_, who = identity] {
    http(credential->CreateUnregistRequest(who.account, who.uuid, secureId),
         HttpFinished::always([=](const auto& reply, int code, const std::string& message) {
           credential->HandleUnregistResponse(reply, code);
           finished(reply, code, message);
         }),
         false, false);
  }));
}

void Manager::RequestAccountTransferAsync(HttpRequestDelegate http, TransferFinished finished,
                                          std::shared_ptr<IAccountTransferExec> credential,
                                          std::string secureId) {
  // Also replaces the function that later logins and transfers send through.
  http_ = http;
  startRoutine(sendWhenReady(credential, [=, this, platform = platform_] {
    HttpFinished replaceAccount(this, [=, this](const auto& reply, int code, const std::string& message) {
      // Has to come first, because the new identity is read from the credential below.
      credential->HandleExecResponse(reply, code);
      if (code != 0) return finished(reply, code, message);
      Identity moved{credential->Account, credential->Uuid, credential->TransferId};
      if (!moved.isWhole()) return finished(nullptr, kUnusable, kNoAccount);  // the old account stays
      // SaveAccountData stores whatever identity holds, so the new account must be in place before
      // the save. The old one is kept for the way back.
      Identity before = std::exchange(identity, moved);
      if (!SaveAccountData()) {  // the player can bring it here once there is room
        identity = before;
        // The failed save may already have put the new account into the second copy or the
        // unflushed preferences; saving again writes the old one over it.
        SaveAccountData();
        return finished(nullptr, kUnusable, kNotKept);
      }
      // The moved account is neither new nor refused, whatever was true of the one it replaces.
      isRefused_ = isNewUser_ = false;
      finished(reply, code, message);
    });
    http(credential->CreateExecRequest(secureId, platform), replaceAccount, false, false);
  }));
}

}  // namespace QRVFW::Login
