#include "framework/core/settings.h"
#include "game/api/player/home.h"
#include "game/api/player/service.h"
#include "game/api/player/user.h"
#include "server/home/home.h"
#include "server/home/player.h"

// What a client asks before it has logged in.

namespace server {
namespace {

using namespace ::HttpRequest::Service;
using QRVFW::Common::Settings;

const Answer<EchoRequest> kEcho([](const EchoRequest& asked, Caller&) {
  EchoResponse reply;
  reply.mes = asked.mes;
  return reply;
});

const Answer<ServiceInfoRequest> kServiceInfo([](const auto&, Caller&) {
  ServiceInfoResponse reply;
  reply.version = static_cast<int>(QRVFW::Common::Json::toLong(Settings::get("asset_version")));
  return reply;
});

const Answer<Home::PreLoadRequest> kPreLoad([](const auto&, Caller&) {
  Home::PreLoadResponse reply;
  reply.url = master().Url;
  return reply;
});

const Answer<Home::GetLandInfoRequest> kLandInfo([](const auto&, Caller& caller) {
  Home::GetLandInfoResponse reply;
  reply.svr = caller.baseUrl;
  return reply;
});

// The notice of a closed service. A device that has an account can still save its transfer id.
const Answer<User::AccountProfileRequest> kClosed([](const auto& asked, Caller& caller) {
  const HomeTable::Closed& notice = rules<HomeTable>().closed;
  User::AccountProfileResponse reply;
  reply.title = notice.title;
  reply.text = notice.text;
  reply.btn1 = notice.btn1;
  reply.btn2 = notice.btn2;
  if (auto account = caller.store.find("account", asked.account)) reply.tid = account->transferId;
  return reply;
});

}  // namespace
}  // namespace server
