/*
 * Carries out the jumps that the server attaches to banners and notices: by its type, a jump
 * changes the scene, opens a page inside the game or in the browser, or calls a function that
 * funcList knows by name. The two helpers at the end read a jump without following it.
 */
#include "framework/scene/manager.h"
#include "framework/services/yelk_manager.h"
#include "game/data/context.h"
#include "game/home/home_scene.h"
#include "platform/services/device.h"

namespace Vexa::Scenes::Home {

using Ads = QRVFW::YelkPass::Yelk::Manager;

namespace {

enum JumpKind { kScene = 1, kPage, kBrowser, kLocal };

}  // namespace

const std::map<std::string, void (*)()> Scene::funcList = {{"OpenYelkWidget", OpenYelkWidget},
                                                           {"OpenYelkOffer", OpenYelkOffer}};

void Scene::OpenYelkWidget() {
  if (Context::isYelkEnable) Ads::Instance()->ShowWidget();
}
void Scene::OpenYelkOffer() {
  if (Context::isYelkEnable) Ads::Instance()->Offer();
}

void Scene::JumpAction(const Jump& jump) {
  if (!jump || jump->target.empty()) return;
  switch (jump->type) {
    case kScene: {
      platform::Array<int> values{jump->para_a, jump->para_b, jump->para_c, jump->para_d};
      // One value that isn't zero passes all four, so 0, 7, 0, 0 keeps the 7 in second place; four
      // zeros mean no argument.
      bool given = std::ranges::any_of(values, [](int value) { return value != 0; });
      return QRVFW::Scene::Manager::ChangeScene(jump->target, given ? values : QRVFW::Scene::Argument());
    }
    case kPage: return void(Common::UI::WebView::View::Create({}, jump->target));
    case kBrowser: return void(platform::DeviceService::get().openAddress(jump->target));
    case kLocal:
      // A name that isn't in the table does nothing.
      if (auto found = funcList.find(jump->target); found != funcList.end()) found->second();
  }
}

std::string Scene::TargetScene(const Jump& jump) { return jump && jump->type == kScene ? jump->target : ""; }

// Nothing leads to offers that can't be had.
bool Scene::BannerVisibleCheck(const Jump& jump) {
  // A missing jump hides nothing, nor does a local name other than the two below.
  if (!jump || jump->type != kLocal) return true;
  if (jump->target == "OpenYelkWidget") return Ads::Instance()->IsWidgetEnable();
  return jump->target != "OpenYelkOffer" || Ads::Instance()->IsOfferEnable();
}

}  // namespace Vexa::Scenes::Home
