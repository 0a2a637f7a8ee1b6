/*
 * Gives out accounts, logs them in and hands them to other devices. A device holds an account by
 * its uuid: registration draws it, login and the registering of credentials ask for it, and a move
 * replaces it, which shuts the old device out. Both kinds of move, by password and by social
 * account, end in handOver. The mark that handOver leaves in the store outlasts the request, until
 * the next login clears it together with the password.
 */
#include <random>

#include "framework/account/account_transfer.h"
#include "framework/account/endpoints.h"
#include "framework/core/build_info.h"
#include "framework/core/settings.h"
#include "framework/http/define.h"
#include "platform/values/base64.h"
#include "platform/values/format.h"
#include "server/clock.h"
#include "server/home/events.h"
#include "server/master.h"
#include "server/records.h"
#include "server/route.h"
#include "server/social.h"

// Registration, login, master data, and moving an account to another device.

namespace server {

SocialNetwork& socialNetwork() {
  static SocialNetwork network;
  return network;
}

namespace {

using namespace QRVFW::HttpRequest::Login;
using namespace QRVFW::HttpRequest::Twitter;
using QRVFW::Common::Settings;
using QRVFW::Login::Util;
using Code = QRVFW::Common::Server::ResCode;

// kLetters lacks l, o, 0 and 1, which are easily mixed up. That leaves 32 characters, so each one
// adds five bits and a uuid of 32 has 160.
constexpr std::string_view kDigits = "0123456789", kLetters = "abcdefghijkmnpqrstuvwxyz23456789";
// Noted for an account that has moved by its password, until its new device logs in.
constexpr const char* kMoving = "moving";
// Master data that no file can hold, since it changes with the events.
constexpr const char* kEvents = "Event";

// Asks random_device for each character, not a seeded generator. `characters` must not be empty,
// since its size is the divisor; a length of 0 or less gives an empty text.
std::string randomText(std::string_view characters, int length) {
  std::random_device random;
  std::string text;
  while (length-- > 0) text += characters[random() % characters.size()];
  return text;
}

// Made from the account's name and the salt, not from the uuid, so a move leaves it as it was.
std::string secureId(const Account& account) {
  return Util::GetLoginSecureID(account.account, Settings::get("digest_salt"));
}

MasterDocument eventDocument() {
  return masterDocument(R"({"EventAbility":)" + QRVFW::Common::Json::toJson(eventAbilities()) + "}");
}

const Answer<GetUrlRequest> kGetUrl([](const GetUrlRequest& asked, Caller& caller) {
  if (asked.check_code != BuildTime::BUILD_VERSION)
    return refusal<GetUrlResponse>(Code::CLIENT_VERSION_UPDATE, "アプリを更新してください。");
  GetUrlResponse reply;
  // GameServer has cut the final slash off the caller's base URL, so each address here brings its
  // own.
  reply.base_data_url = caller.baseUrl + "/";
  reply.asset_bundle_url = caller.baseUrl + "/assets/";
  reply.notice_url = caller.baseUrl + "/notice/";
  reply.asset_bundle_version = Settings::get("asset_version");
  reply.server_id = "shiomi";
  return reply;
});

const Answer<RegistAccountRequest> kRegist([](const RegistAccountRequest&, Caller& caller) {
  // Password and social id stay empty, so the account can't be moved until its device registers
  // one of them. This doesn't log the session in, either; a login has to follow.
  Account account = caller.store.add({.account = randomText(kLetters, 24),
                                      .uuid = randomText(kLetters, 32),
                                      .transferId = randomText(kDigits, 10)});
  RegistAccountResponse reply;
  reply.account_id = account.account;
  reply.uuid = account.uuid;
  reply.transfer_id = account.transferId;
  reply.user_id = account.userId;
  return reply;
});

const Answer<LoginRequest> kLogin([](const LoginRequest& asked, Caller& caller) {
  auto account = caller.store.find("account", asked.account);
  if (asked.uuid.empty()) return refusal<LoginResponse>(Code::UUID_EMPTY);
  if (!account)
    return refusal<LoginResponse>(Code::UUID_CHECK_FAILURE,
                                  caller.store.hasLost()
                                      ? "セーブデータが壊れていたため、アカウントを読み込めませんでした。\n"
                                        "壊れたデータは別の名前で残してあります。"
                                      : "このアカウントは見つかりませんでした。");
  if (account->uuid != asked.uuid)
    return refusal<LoginResponse>(Code::UUID_CHECK_FAILURE,
                                  "このアカウントは、ほかの端末に引き継がれています。");
  if (asked.secure_id != secureId(*account)) return refusal<LoginResponse>(Code::SECURE_ID_CHECK_FAILURE);
  // A device needs the new uuid to get this far, so the move has arrived and its password is used
  // up: from now on kTransfer finds it empty and refuses. The mark must go as well, or the next
  // password the player registers would be cleared by the login after it.
  if (!account->password.empty() && caller.store.load(account->account, kMoving) == "1") {
    account->password.clear();
    caller.store.update(*account);
    caller.store.save(account->account, kMoving, "");
  }
  LoginResponse reply;
  reply.user_id = account->userId;
  for (auto& [type, document] : masterDocuments()) reply.basedata_version.push_back({type, document.version});
  reply.basedata_version.push_back({kEvents, eventDocument().version});
  // GameServer ties the session to this account after the commit. The refusals above return
  // earlier and leave the session as it was.
  caller.loggedIn = account->account;
  return reply;
});

const Answer<GetBaseDataRequest> kGetBaseData([](const GetBaseDataRequest& asked, Caller&) {
  auto document = masterDocuments().find(asked.type);
  bool isFile = document != masterDocuments().end();
  if (!isFile && asked.type != kEvents) return refusal<GetBaseDataResponse>(Code::ERROR);
  GetBaseDataResponse reply;
  reply.data = platform::toBase64(isFile ? document->second.bytes : eventDocument().bytes);
  return reply;
});

// ---------------------------------------------------------------- transfer

// The account that registers a credential proves itself by its device's id.
template <class Request>
std::optional<Account> owner(const Request& asked, Caller& caller) {
  // The uuid finds the account, and the digest has to fit it, too. A uuid from before a move finds
  // nothing.
  auto account = caller.store.find("uuid", asked.uuid);
  return account && asked.secure_id == secureId(*account) ? account : std::nullopt;
}

// The old device loses the account: it keeps an id that no longer fits. The password serves until the new one
// has logged in: it may never get this answer, or be unable to keep it.
template <class Reply>
Reply handOver(Account account, Caller& caller) {
  // `account` is a copy, so the new uuid counts from the update on. If the move is asked for again
  // before the new device logs in, another is drawn and the one before no longer fits.
  account.uuid = randomText(kLetters, 32);
  caller.store.update(account);
  // This holds for a move by social account, too: a password registered earlier is used up by the
  // next login.
  if (!account.password.empty()) caller.store.save(account.account, kMoving, "1");
  Reply reply;
  reply.account_id = account.account;
  reply.uuid = account.uuid;
  if constexpr (requires { reply.transfer_id; }) reply.transfer_id = account.transferId;
  return reply;
}

// Wrong passwords for one account. After a few of them none counts for a while, not even the right one, and
// that while doubles: else somebody could try them all.
struct Guesses {
  static constexpr const char* kName = "transfer guesses";
  static constexpr int kFree = 5;
  static constexpr std::int64_t kMinute = 60'000;
  FIELDS(wrong, last)
  int wrong = 0;
  std::int64_t last = 0;

  std::int64_t minutesLeft() const {
    if (wrong < kFree) return 0;
    // The fifth mistake costs one minute, the sixth two, the tenth 32. The shift stops at 6, which
    // keeps it from overflowing, and kHour cuts the 64 minutes that gives. What is left is rounded
    // up, so 0 means the pause is over: 90 seconds after the seventh mistake, (240000 - 90000 +
    // 59999) / 60000 gives 3.
    std::int64_t pause = std::min(kMinute << std::min(wrong - kFree, 6), kHour), passed = now() - last;
    // A clock that was ahead has been put right.
    return passed < 0 ? 0 : std::max<std::int64_t>(0, (pause - passed + kMinute - 1) / kMinute);
  }
};

const Answer<AccountTransferPasswordRegistRequest> kRegistPassword([](const auto& asked, Caller& caller) {
  using Reply = AccountTransferPasswordRegistResponse;
  auto account = owner(asked, caller);
  if (!account || account->transferId != asked.transfer_id) return refusal<Reply>(Code::UUID_CHECK_FAILURE);
  if (account->password == asked.password) return Reply();  // its answer was lost
  std::string today = std::to_string(period(Range::Day));
  // The limit is for replacing a password. Where there is none, as after a login that used it up,
  // a new one is taken on the same day.
  if (!account->password.empty() && caller.store.load(account->account, "transfer") == today)
    return refusal<Reply>(Code::TRANSFER_PASSWORD_COOLTIME, "コードの発行は1日1回までです。");
  account->password = asked.password;
  caller.store.update(*account);
  caller.store.save(account->account, "transfer", today);
  save(caller.store, account->account, Guesses::kName, Guesses());
  return Reply();
});

const Answer<AccountTransferRequest> kTransfer([](const AccountTransferRequest& asked, Caller& caller) {
  using Reply = AccountTransferResponse;
  auto account = caller.store.find("transferId", asked.transfer_id);
  if (!account || account->password.empty())
    return refusal<Reply>(Code::TRANSFER_PASSWORD_NOT_EXIST, "引き継ぎ情報が見つかりません。");
  auto guesses = load<Guesses>(caller.store, account->account, Guesses::kName);
  // Stands before the comparison: during a pause a password is neither checked nor counted, so
  // asking again doesn't lengthen it.
  if (std::int64_t minutes = guesses.minutesLeft())
    return refusal<Reply>(Code::TRANSFER_PASSWORD_COOLTIME,
                          platform::format("パスワードの間違いが続いたため、\n受け付けを止めています。\n"
                                           "{0}分後にもう一度お試しください。",
                                           minutes));
  bool isRight = account->password == asked.password;
  // Written for both outcomes before the answer is chosen: a right password clears the count, a
  // wrong one adds to it and starts the pause from now.
  save(caller.store, account->account, Guesses::kName,
       isRight ? Guesses() : Guesses{guesses.wrong + 1, now()});
  if (!isRight) return refusal<Reply>(Code::TRANSFER_PASSWORD_DIFFER, "パスワードが違います。");
  return handOver<Reply>(*account, caller);
});

const Answer<CheckAccountTransferRequest> kCheckTransfer([](const CheckAccountTransferRequest&, Caller&) {
  return CheckAccountTransferResponse();
});

// The social account is signed in where the request comes from.
template <class Request>
bool isProven(const Request& asked) {
  // The network names the user behind the token, and tw_user_id must be the digest of that number.
  // A token without a user fails.
  auto user = socialNetwork().userOf(asked.tw_token);
  return user && Util::GetPasswordDigest(std::to_string(*user)) == asked.tw_user_id;
}
constexpr const char* kUnproven =
    "Twitterアカウントを確認できませんでした。\n引き継ぎコードをご利用ください。";

const Answer<AccountTransferTwitterRegistRequest> kRegistSocial([](const auto& asked, Caller& caller) {
  using Reply = AccountTransferTwitterRegistResponse;
  auto account = owner(asked, caller);
  if (!account) return refusal<Reply>(Code::UUID_CHECK_FAILURE);
  if (!isProven(asked)) return refusal<Reply>(Code::TRANSFER_PASSWORD_DIFFER, kUnproven);
  account->socialId = asked.tw_user_id;
  caller.store.update(*account);
  return Reply();
});

const Answer<AccountTransferTwitterRequest> kTransferSocial([](const auto& asked, Caller& caller) {
  using Reply = AccountTransferTwitterResponse;
  // The new device has no uuid of this account yet, so the token stands in for the check in
  // `owner`. It must come before the lookup, which takes tw_user_id at its word.
  if (!isProven(asked)) return refusal<Reply>(Code::TRANSFER_PASSWORD_DIFFER, kUnproven);
  auto account = caller.store.find("socialId", asked.tw_user_id);
  if (!account) return refusal<Reply>(Code::TRANSFER_PASSWORD_NOT_EXIST);
  return handOver<AccountTransferTwitterResponse>(*account, caller);
});

}  // namespace
}  // namespace server
