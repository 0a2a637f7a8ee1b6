/*
 * Stores ad ids, hands out invitation links and grants rewards for links that a player has opened.
 * Both reward requests go through rewardFor, which takes the link apart and gives its code to
 * acceptInvitation or joinCampaign. These check for refusals first, then write the Guest records
 * and credit wallets through give. Amounts, limits and texts come from campaigns.xml; what an
 * account has already used is in its Guest record.
 */
#include <pugixml.hpp>
#include <random>

#include "framework/http/define.h"
#include "framework/services/endpoints.h"
#include "platform/files/folders.h"
#include "platform/values/format.h"
#include "platform/values/strings.h"
#include "server/records.h"
#include "server/route.h"

// Rewards for links: invitations and campaigns. And what the ad kit calls the player.

namespace server {
namespace {

using namespace QRVFW::HttpRequest::Yelk;
using namespace QRVFW::HttpRequest::Kelvo;
using namespace QRVFW::HttpRequest::Frembor;
using Code = QRVFW::Common::Server::ResCode;
using Define = QRVFW::Common::Server::Define;

// kAdId names a record under the player's account. kInvitations takes the place of the account
// itself, with the code as the record's name, so an inviter can be found from the code alone.
constexpr const char *kAdId = "ad id", *kInvitations = "invitations";  // codes, and whose they are

// An account has one ad id: saving another replaces it.
const Answer<RegistYelkIdRequest> kRegistId([](const RegistYelkIdRequest& asked, Caller& caller) {
  caller.store.save(caller.account.account, kAdId, asked.yelk_id);
  return RegistYelkIdResponse();
});

// The file is read at the first call and kept until the process ends, so a change needs a restart.
// If the file is missing, pugixml's empty nodes answer with 0 and "": no campaign is found, and
// the limit of 0 guests refuses invitations as full.
pugi::xml_node campaigns() {
  static const pugi::xml_document document = [] {
    pugi::xml_document read;
    read.load_file((platform::Folders::content() / "campaigns.xml").c_str());
    return read;
  }();
  return document.child("campaigns");
}

// Kept for each account.
struct Guest {
  static constexpr const char* kName = "guest";
  FIELDS(code, inviter, guests, campaigns)
  std::string code;     // of their own invitation
  // Empty until an invitation is accepted. Once set it is never changed here, so an account is
  // invited once at most.
  std::string inviter;  // the account that invited them
  // Compared with the "guests" attribute of the campaign file.
  int guests = 0;       // that they invited
  // The codes already rewarded; joinCampaign refuses those it finds here.
  std::vector<std::string> campaigns;
};

// The code is made at the first request and kept, so an account's link stays the same. It is saved
// both ways: Guest leads from the account to the code, kInvitations from the code to the account.
const Answer<KelvoInviteRequest> kInvite([](const auto&, Caller& caller) {
  const std::string& account = caller.account.account;
  Guest host = load<Guest>(caller.store, account, Guest::kName);
  if (host.code.empty()) {
    std::random_device random;
    // The code mustn't contain a slash, because rewardFor splits the link there and wants exactly
    // two parts.
    host.code = platform::formatNumber(random(), "x8") + platform::formatNumber(random(), "x8");
    save(caller.store, account, Guest::kName, host);
    caller.store.save(kInvitations, host.code, account);
  }
  KelvoInviteResponse reply;
  reply.invite_url = "talvinn.kelvo://invite/" + host.code;
  return reply;
});

// Code 0 is a grant. A refusal is made from its code alone, which leaves the id at 0 and the
// message empty.
struct Reward {
  int code = 0, id = 0;
  std::string message = {};
};

// Checks nothing, so the caller must have made sure that the reward is due and noted it. Returns
// the player's text with the amount put into message.
std::string give(Store& store, const std::string& account, int free, const char* message) {
  auto wallet = load<Wallet>(store, account, Wallet::kName);
  wallet.free += free;
  save(store, account, Wallet::kName, wallet);
  return platform::format(message, free);
}

Reward acceptInvitation(const std::string& code, Caller& caller) {
  const std::string& account = caller.account.account;
  std::string inviter = caller.store.load(kInvitations, code).value_or("");
  if (inviter.empty()) return {Code::KELVO_REWARD_INVITE_INVITER_NOT_EXIST};
  // This must come before the records are loaded: for one's own link guest and host would be two
  // copies of one record, and the second save would undo the first.
  if (inviter == account) return {Code::KELVO_REWARD_INVITE_MYSELF};
  Guest guest = load<Guest>(caller.store, account, Guest::kName);
  Guest host = load<Guest>(caller.store, inviter, Guest::kName);
  if (!guest.inviter.empty()) return {Code::KELVO_REWARD_INVITE_ALREADY_INVITED};
  // If B has accepted A's link, A can't accept B's: there the host is B, whose inviter is A.
  if (host.inviter == account) return {Code::KELVO_REWARD_INVITE_EACH_OTHER};
  // With a limit of 3, the third guest finds 2 and is accepted; the fourth finds 3 and is refused.
  if (host.guests >= campaigns().attribute("guests").as_int()) return {Code::KELVO_REWARD_INVITE_MAX};
  guest.inviter = inviter;
  ++host.guests;
  save(caller.store, account, Guest::kName, guest);
  save(caller.store, inviter, Guest::kName, host);
  int free = campaigns().attribute("invitation").as_int();
  const char* message = campaigns().attribute("message").value();
  // Both sides get the same amount. The inviter's text is dropped, as only the caller is being
  // answered.
  give(caller.store, inviter, free, message);
  return {0, Define::KELVO_CAMPAIGN_INVITED, give(caller.store, account, free, message)};
}

Reward joinCampaign(const std::string& code, Caller& caller) {
  const std::string& account = caller.account.account;
  pugi::xml_node campaign = campaigns().find_child_by_attribute("campaign", "code", code.c_str());
  if (!campaign) return {Code::KELVO_REWARD_CAMP_NO_REWARD};
  Guest guest = load<Guest>(caller.store, account, Guest::kName);
  if (std::ranges::find(guest.campaigns, code) != guest.campaigns.end())
    return {Code::KELVO_REWARD_CAMP_DOUBLE};
  guest.campaigns.push_back(code);
  save(caller.store, account, Guest::kName, guest);
  return {0, campaign.attribute("id").as_int(),
          give(caller.store, account, campaign.attribute("free").as_int(),
               campaign.attribute("message").value())};
}

// "talvinn.kelvo://campaign/todaimatsuri"
Reward rewardFor(const std::string& link, Caller& caller) {
  // For the link above begin is 13, so the split starts at 16 and gives "campaign" and
  // "todaimatsuri". Without "://" npos is left as it is, since adding 3 would wrap round to 2; min
  // then cuts it to the link's length, and nothing is left to split. The scheme itself isn't
  // compared.
  std::size_t begin = link.find("://");
  auto parts = platform::split(
      std::string_view(link).substr(std::min(link.size(), begin == link.npos ? begin : begin + 3)), '/');
  if (parts.size() != 2) return {Code::KELVO_SERVER_PARAMETER_NG};
  std::string code(parts[1]);
  if (parts[0] == "invite") return acceptInvitation(code, caller);
  if (parts[0] == "campaign") return joinCampaign(code, caller);
  return {Code::KELVO_SERVER_PARAMETER_NG};
}

// What the player reads when there is no reward.
const char* refusal(int code) {
  switch (code) {
    case 0: return "";
    case Code::KELVO_REWARD_CAMP_DOUBLE:
    case Code::KELVO_REWARD_INVITE_ALREADY_INVITED: return "この特典はすでに受け取っています";
    case Code::KELVO_REWARD_CAMP_NO_REWARD: return "この特典は見つかりませんでした";
    case Code::KELVO_REWARD_INVITE_MYSELF: return "自分の招待リンクは使えません";
    case Code::KELVO_REWARD_INVITE_EACH_OTHER: return "お互いを招待することはできません";
    case Code::KELVO_REWARD_INVITE_INVITER_NOT_EXIST: return "招待したプロデューサーが見つかりませんでした";
    case Code::KELVO_REWARD_INVITE_MAX: return "この招待リンクは上限に達しています";
    // Malformed links, with KELVO_SERVER_PARAMETER_NG, end here too.
    default: return "このリンクは使えませんでした";
  }
}

const Answer<KelvoRewardRequest> kReward([](const KelvoRewardRequest& asked, Caller& caller) {
  Reward reward = rewardFor(asked.url_scheme, caller);
  KelvoRewardResponse reply;
  reply.res_code = reward.code;
  reply.msg = refusal(reward.code);
  reply.reward_id = reward.id;
  reply.info_msg = reward.message;
  return reply;
});

// The same rewards in another form: a campaign used before isn't an error but a flag, and other
// refusals share one code, so their reason isn't passed on.
const Answer<FremborRewardRequest> kSecondReward([](const FremborRewardRequest& asked, Caller& caller) {
  Reward reward = rewardFor(asked.url_scheme, caller);
  FremborRewardResponse reply;
  reply.already_acquired = reward.code == Code::KELVO_REWARD_CAMP_DOUBLE;
  if (reward.code != 0 && !reply.already_acquired) reply.res_code = Code::FREMBOR_REWARD_INTERNAL_ERROR;
  reply.reward_id = reward.id;
  reply.info_msg = reward.message;
  return reply;
});

}  // namespace
}  // namespace server
