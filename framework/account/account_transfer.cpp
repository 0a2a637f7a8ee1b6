/*
 * Builds the requests that move an account between devices and takes the new account out of the
 * replies. The password kind has its proof at once, as a digest. The social kind starts or reuses
 * a sign-in when it is made and fills its proof when that ends, so callers must wait for
 * IsRequestReady before they create a request. Both share the digest helpers, and the social kind
 * shares one login kit for the whole process.
 */
#include "framework/account/account_transfer.h"

#include <algorithm>

#include "framework/core/settings.h"
#include "platform/services/sharing.h"
#include "platform/values/digest.h"

namespace QRVFW::Login {
namespace {

std::string upperDigest(const std::string& text) {
  std::string digest = platform::md5Text(text);
  // std::toupper is undefined for negative values, hence the unsigned char.
  std::ranges::transform(digest, digest.begin(), [](unsigned char c) { return std::toupper(c); });
  return digest;
}

}  // namespace

std::string Util::GetLoginSecureID(const std::string& account, const std::string& digestSalt) {
  return upperDigest(account + account + digestSalt);
}
std::string Util::GetPasswordDigest(const std::string& password) { return upperDigest(password); }

std::shared_ptr<Http::Request> AccountTransferRegistPassword::CreateRegistRequest(
    const std::string&, const std::string& uuid, const std::string& secureId) {
  return HttpRequest::Login::AccountTransferPasswordRegistRequest::Create(transferId_, authString_, uuid,
                                                                          secureId);
}

std::shared_ptr<Http::Request> AccountTransferExecPassword::CreateExecRequest(const std::string& secureId,
                                                                              int platform) {
  return HttpRequest::Login::AccountTransferRequest::Create(TransferId, authString_, secureId, platform);
}

// After an error the fields keep what they had. The cast is unchecked, so the reply must belong to
// the request made above. TransferId stays as the player gave it.
void AccountTransferExecPassword::HandleExecResponse(const std::shared_ptr<Http::Response>& reply, int code) {
  if (code != 0) return;
  auto given = std::static_pointer_cast<HttpRequest::Login::AccountTransferResponse>(reply);
  Account = given->account_id;
  Uuid = given->uuid;
}

}  // namespace QRVFW::Login

namespace QRVFW::Twitter {

using Login::Util;

// Only a started one knows who has been signed in since an earlier run.
static platform::SocialLogin& startedKit() {
  auto& kit = platform::SocialLoginService::get();
  static bool started = false;
  // std::exchange returns the old value: false on the first call, which starts the kit, and true
  // on later ones.
  if (!std::exchange(started, true))
    kit.start(Common::Settings::get("social_key"), Common::Settings::get("social_secret"));
  return kit;
}

void SignOut() {
  auto& kit = startedKit();
  if (kit.session()) kit.logOut();
}

AbstractAccountTransferBaseTwitter::AbstractAccountTransferBaseTwitter() {
  auto& kit = startedKit();
  // Copies the shared pointers instead of capturing this, so a late answer writes into strings
  // that it keeps alive itself.
  auto take = [auth = authString_, token = token_](const platform::SocialLogin::Session& session) {
    *auth = Util::GetPasswordDigest(std::to_string(session.userId));
    *token = session.token;
  };
  if (auto* session = kit.session())
    take(*session);
  else
    kit.logIn(take, [error = errorCode_](int code, [[maybe_unused]] const std::string& message) {
      // An error that arrives with code 0 is stored as -1, because 0 means no error to
      // IsRequestError.
      VERBOSE(Verbose, warning, "no sign-in: " + message);
      *error = code != 0 ? code : -1;
    });
}

std::shared_ptr<Http::Request> AccountTransferRegistTwitter::CreateRegistRequest(
    const std::string&, const std::string& uuid, const std::string& secureId) {
  return HttpRequest::Twitter::AccountTransferTwitterRegistRequest::Create(*authString_, uuid, secureId,
                                                                           *token_);
}

std::shared_ptr<Http::Request> AccountTransferExecTwitter::CreateExecRequest(const std::string& secureId,
                                                                             int platform) {
  return HttpRequest::Twitter::AccountTransferTwitterRequest::Create(*authString_, secureId, platform,
                                                                     *token_);
}

// Unlike the password kind, this one was made without a transfer id, so it takes that from the
// reply too.
void AccountTransferExecTwitter::HandleExecResponse(const std::shared_ptr<Http::Response>& reply, int code) {
  if (code != 0) return;
  auto given = std::static_pointer_cast<HttpRequest::Twitter::AccountTransferTwitterResponse>(reply);
  Account = given->account_id;
  Uuid = given->uuid;
  TransferId = given->transfer_id;
}

}  // namespace QRVFW::Twitter
