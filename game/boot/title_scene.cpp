/*
 * Takes the player from the login to the next scene through a chain of states: master data,
 * outside services, store, player data and tutorial status. The master data is requested first and
 * merged beside the service and store states, and GetBaseDataWait holds the chain until each type
 * has ended. Replies don't move the states on themselves; they write to shared counters and flags,
 * which the _Proc methods poll. What fails there ends in askAgain, which rests the states and
 * offers a retry or a reboot.
 */
#include "game/boot/title_scene.h"

#include "framework/core/settings.h"
#include "framework/core/time.h"
#include "framework/debug/screen_report.h"
#include "framework/scene/manager.h"
#include "framework/services/bellu_manager.h"
#include "framework/services/fox_util.h"
#include "framework/services/kelvo_manager.h"
#include "framework/services/yelk_manager.h"
#include "game/api/player/card.h"
#include "game/api/player/idol_info.h"
#include "game/api/player/shop.h"
#include "game/api/player/user.h"
#include "game/boot/init_scene.h"
#include "game/common/loader.h"
#include "game/common/tap_effect.h"
#include "game/data/card_data.h"
#include "game/data/chara_data.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/item_data.h"
#include "game/data/skill_data.h"
#include "game/data/tutorial.h"
#include "game/shop/iap_control.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/files/preferences.h"
#include "platform/services/sharing.h"

KNOWN(Vexa::Scenes::Title::Scene)

namespace Vexa::Scenes::Title {

using Iap = Common::Shop::InAppPurchase::IapControl;
using Login = QRVFW::Login::Manager;
using QRVFW::Common::Settings;
using Time = QRVFW::Common::Time::Manager;
using Tutorial = Scenes::Tutorial::Manager;
using platform::Log;
namespace Services = QRVFW::YelkPass;

// The number is taken once, at construction. If it differs from the current one later, this scene
// belongs to an earlier start, and Update leaves its states alone.
Scene::Scene() : start_(Init::Scene::Number()) {}

// When the game begins anew it stays for a moment, and does nothing more.
void Scene::Update() {
  if (start_ == Init::Scene::Number()) mode_.proc();
}

void Scene::OnInitScene() { Util::TapEffect::Manager::Init(5); }

void Scene::OnStartScene() {
  // The flag is set before Init runs, so a second start of the same scene doesn't build the views
  // or play the voice again.
  if (!std::exchange(isStarted, true)) Init();
}

void Scene::OnStartControl() {
  enableBack = true;
  auto ads = Services::Yelk::Manager::Instance();
  if (ads->IsReady() && Context::isYelkEnable) ads->OpenBanner();
}

void Scene::OnStopControl() {
  enableBack = false;
  auto ads = Services::Yelk::Manager::Instance();
  // Goes by what is on display, not by isYelkEnable, so a banner that was opened is closed even if
  // the switch has changed since.
  if (ads->IsBannerDisplayed()) ads->CloseBanner();
}

void Scene::OnDestroyScene() {
  StopStartVoice();
  // Both menus are made when the player first opens them, so either may still be empty here.
  if (menu_view_) menu_view_->Dispose();
  if (tr_menu_view_) tr_menu_view_->Dispose();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

// ---------------------------------------------------------------- the login

void Scene::StartLogin() {
  // The views are locked before the request, so a second tap can't begin another login. They
  // needn't be unlocked on failure: askAgain either calls this again or reboots.
  title_view_->SetInteractable(false);
  ui_view_->SetInteractable(false);
  Login::Instance()->Login(
      {this, [this](bool isNewUser, int code, auto& message) { OnCompleteLogin(isNewUser, code, message); }},
      Settings::get("digest_salt"));
}

void Scene::OnCompleteLogin(bool isNewUser, int code, const std::string& message) {
  if (code != 0)
    return askAgain(message.empty() ? "ログインできませんでした" : message, [this] { StartLogin(); });
  if (isNewUser) {
    std::string id = std::to_string(Login::UserID());
    auto& tracking = platform::TrackingService::get();
    // The id comes from a number, so it can stand in the JSON without escaping.
    tracking.setUserInfo("{\"buid\":\"" + id + "\", \"level\":1}");
    tracking.track({.name = "Talvinn!_Android_アカウント開設", .id = 1, .buid = id});
  }
  mode_.set(State::GetBaseData);
}

// ---------------------------------------------------------------- master data, read on the worker threads

void Scene::GetBaseData_Init() {
  baseDataDone_.clear();
  isMissing_ = false;
  basedata_start_time_ = Time::realtimeSinceLaunch();
  for (auto& version : Login::BaseDataVersionList()) {
    // Entered as false before the request starts. With two types, the wait sees {false, false},
    // then one true, and goes on only at {true, true}; an empty list passes at once.
    baseDataDone_[version.type] = false;
    startCoroutine("get " + version.type,
                   Login::Instance()->GetBaseDataStart(
                       version, {this, [this](auto& type, auto& json, int code, auto& message) {
                                   // Arrival alone doesn't mark the type as done; waitForMerge
                                   // does that once the JSON has been merged.
                                   if (code == 0) return deserializeBaseDataJsonToObject(type, json);
                                   Log::error("master data \"" + type + "\": " + message);
                                   // A type that failed counts as done too, or
                                   // GetBaseDataWait_Proc would wait for it forever. The failure
                                   // itself is kept in isMissing_.
                                   baseDataDone_[type] = isMissing_ = true;
                                 }}));
  }
  mode_.set(State::YelkInit);
}

void Scene::deserializeBaseDataJsonToObject(const std::string& type, std::string json) {
  startCoroutine("read " + type, waitForMerge(type, Context::data().mergeBaseData(std::move(json))));
}

// The arguments are taken by value because the coroutine lives on after the call that made it;
// references to the caller's strings could be gone by the next resume.
platform::Routine Scene::waitForMerge(std::string type, std::shared_ptr<QRVFW::Thread::AsyncResult<>> merge) {
  while (!merge->isCompleted()) co_yield platform::Wait{};
  // Combined with the old value, so a type that merges well can't hide the failure of another.
  isMissing_ |= merge->isFailed();
  baseDataDone_[type] = true;
}

void Scene::GetBaseDataWait_Proc() {
  for (auto& [type, done] : baseDataDone_)
    if (!done) return;
  if (!isMissing_) {
    Log::info(">>> basedata all time -> " +
              std::to_string(Time::realtimeSinceLaunch() - basedata_start_time_));
    return mode_.set(State::LoadUserData);
  }
  askAgain("ベースデータの取得に失敗しました", [this] {
    // The caches go first, so the retry doesn't read the same bad data back from the device. The
    // retry runs the whole chain from GetBaseData, including the service and store states.
    Login::RemoveBaseDataCaches();
    mode_.set(State::GetBaseData);
  });
}

void Scene::askAgain(const std::string& message, std::function<void()> retry) {
  // With the state at None the _Proc methods are no longer polled; otherwise the same failure
  // would open a new dialog at each update.
  mode_.set(State::None);
  Dialog::Open({.msg = message,
                .size = Dialog::Size::S,
                .closed = {this,
                           [this, retry = std::move(retry)](int button) {
                             if (button != 0) return Init::Scene::ReBoot();
                             mode_.proc();  // it rested below the dialog
                             retry();
                           }},
                .buttons = Dialog::Button::RetryTitle()});
}

// ---------------------------------------------------------------- outside services and the store

void Scene::YelkInit_Init() {
  using Connection::Http;
  const std::string& account = Login::Account();
  Services::Yelk::Manager::Instance()->StartInitializeReward(
      account, Http::Send, {this, [](auto&) { Log::info("the ad kit knows the player"); }},
      {this, [](int, auto& message) { Log::warning("the ad kit: " + message); }});

  bool development = Context::Instance()->romType() == Context::RomType::DevelopmentJA;
  Services::Bellu::Manager::Instance()->StartInitialize(
      development ? "talvinn.bellu.dev" : "talvinn.bellu.prod",
      Settings::get(development ? "push_secret_development" : "push_secret_product"), account);

  // The home screen shows the message.
  using Services::Kelvo::Manager;
  // These callbacks capture nothing of the scene, so they can still run when the title is gone.
  // The text travels to its reader through the preferences.
  Manager::Instance()->StartInitialize(
      "talvinn.kelvo", Http::Send, Manager::Granted::always([](auto& reply) {  // links come later, too
        platform::Preferences::write("KelvoRewardSuccessMessage", reply->info_msg);
        platform::Preferences::flush();
      }),
      platform::Callback<int, const std::string&>::always(
          [](int, auto& message) { Log::warning("invitations: " + message); }));
  // Set without waiting for any of the three, so a service that is slow or fails doesn't keep the
  // player at the title.
  mode_.set(State::IapInit);
}

void Scene::IapInit_Init() { Iap::OnStart(); }

void Scene::IapInit_Proc() {
  // A failed setup goes on just like a ready one, so a device without a working store still gets
  // into the game.
  if (Iap::IsPurchaseReady || Iap::IsSetupFailed) mode_.set(State::GetBaseDataWait);
}

// ---------------------------------------------------------------- the player

template <class Request, class Take>
void Scene::load(Take take) {
  // Counted before the request goes out, so a reply within the call can't bring the count below
  // zero. LoadUserData_Init raises it to 4, and each answer takes one off, good or bad; an empty
  // reply skips take and sets isMissing_.
  ++loadsLeft_;
  Connection::Http::Request(Request::Create(), {this, [this, take](auto& reply, int, auto&) {
                                                  --loadsLeft_;
                                                  if (reply) take(*reply);
                                                  isMissing_ |= !reply;
                                                }});
}

void Scene::LoadUserData_Init() {
  loadsLeft_ = 0;
  // After a failed round this is still true; uncleared, hasPlayer would ask again however well the
  // retry went.
  isMissing_ = false;
  // A retry comes through here again and keeps the object it has, so only the player's data is
  // requested anew.
  if (!wayOn_) wayOn_ = WayOn::Prepare();
  load<HttpRequest::Chara::CharacterListRequest>([](auto& reply) {
    CharaData::update(reply.chara_list);
    CharaSkillData::update(reply.chara_skill_list);
    LinkSkillData::update(reply.link_skill_list);
  });
  load<HttpRequest::Card::CardListRequest>([](auto& reply) {
    CardData::update(reply.card_list);
    Context::data().userdata().chapter_deck = reply.deck;
  });
  load<HttpRequest::Item::ItemListRequest>([](auto& reply) { ItemData::update(reply.item_list); });
  load<HttpRequest::User::UserDataRequest>([](auto& reply) {
    Context::data().userdata().userData = reply.user_data;
    // A reply can arrive without user data; the report then keeps the id and name it had.
    if (!reply.user_data) return;
    using Report = QRVFW::DevCap::Manager;
    Report::userID = reply.user_data->user_id;
    Report::userName = reply.user_data->user_name;
  });
}

void Scene::LoadUserData_Proc() {
  // The order matters: hasPlayer opens a dialog when something is missing, so it may be called
  // only after the last answer is in.
  if (loadsLeft_ == 0 && hasPlayer()) mode_.set(State::ChangeNextScene);
}

bool Scene::hasPlayer() {
  if (isMissing_)
    askAgain("プレイヤーデータの取得に失敗しました", [this] { mode_.set(State::LoadUserData); });
  return !isMissing_;
}

void Scene::ChangeNextScene_Init() {
  // Emptied first, so an older status can't pass for the new one if the request fails. The counter
  // and isMissing_ need no reset, since LoadUserData_Proc lets through only 0 and false.
  Tutorial::tutorial_status = nullptr;
  load<HttpRequest::Tutorial::TutorialStatusRequest>([](auto& reply) {
    Tutorial::tutorial_status = std::make_shared<HttpRequest::Tutorial::TutorialStatusResponse>(reply);
  });
}

void Scene::ChangeNextScene_Proc() {
  if (loadsLeft_ > 0 || !hasPlayer()) return;
  // Rests the states before leaving, so this method isn't polled again and Go is called once.
  mode_.set(State::None);
  wayOn_->Go();
}

}  // namespace Vexa::Scenes::Title
