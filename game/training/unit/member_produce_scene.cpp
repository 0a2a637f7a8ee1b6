/*
 * Leads through the day as a state machine: Connect fetches the columns when the player comes from
 * the avatar scene, MemberProduce shows the view, and leaveFor starts one of three ways out. Send,
 * SendPhoto and SendBackScene begin alike: Init sends the decks if isSaveDeck is set, and Proc
 * waits for decksAreSaved. Send then ends the day with the server; the other two pass through
 * ConfirmDialog to the next scene. A refusal leads by goOnHere back to MemberProduce with the same
 * view.
 */
#include "game/training/unit/member_produce_scene.h"

#include "game/api/play/chapter_end.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/common/transition.h"
#include "game/data/auto_play.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/training/unit/member_produce_view.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::Training::MemberProduce::Scene)

namespace Vexa::Scenes::Training::MemberProduce {

using namespace ::HttpRequest::Adv;
using platform::Callback;
using Scenes = QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;

// ---------------------------------------------------------------- the scene

void Scene::OnInitScene() {
  mode_.enabledChangeStateLog = true;
  SceneOf::OnInitScene();
}

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] { mode_.set(State::DeckSelect); });
  SceneOf::OnStartScene();
}

void Scene::Update() {
  if (state != Base::State::Destroy) mode_.proc();
}

void Scene::OnDestroyScene() {
  SceneOf::OnDestroyScene();
  Common::UI::Header::Manager::Dispose();
  Common::UI::HeadTitle::Manager::Dispose();
  Common::UI::Footer::Manager::Dispose();
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

// ---------------------------------------------------------------- coming in

void Control::OnStart() {
  if (std::exchange(isStarted, true)) return;
  Common::UI::SystemBG::View::Create(GroupName);
  mode_.set(HandOver::isFromAvatarScene ? State::Connect : State::MemberProduce);
}

void Control::OnOverrideDestroy() {
  if (view_) view_->node().remove();
  view_ = nullptr;
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
  ControlBase::OnOverrideDestroy();
}

// Without an answer the columns stay as they were told before.
void Control::Connect_Init() {
  auto answered = [this](auto& reply, int, auto&) {
    if (reply && reply->deck_edit)
      Context::data().userdata().SetChapterCharaColumn(reply->deck_edit->chara_column);
    mode_.set(State::MemberProduce);
  };
  Connection::Http::Request(ChapterEventInfoRequest::Create(), {this, answered});
}

void Control::MemberProduce_Init() {
  // goOnHere comes back to this state, so the view is kept with all its choices and just listens
  // again.
  if (!view_) setUp();
  listen();
}

void Control::setUp() {
  view_ = View::Create();
  auto day = HandOver::StartRes ? HandOver::StartRes : HandOver::InfoRes;
  std::string title = "メンバープロデュース", info;
  if (day) {
    // The view's start() reads the border and the columns in initMemberProduce, so both have to be
    // set by then.
    view_->MiniGameBorder = day->mgm_border;
    view_->deck_edit = day->deck_edit;
    if (day->data) title = day->data->text, info = day->data->sub_text;
  }
  view_->chapterID = HandOver::chapterID;
  constexpr int kHelp = 17;
  constexpr float kWidth = 1302, kBesideStage = 1038;  // where the panel tells what the day's stage asks for
  Common::UI::HeadTitle::Manager::Create({.title = title,
                                          .info = info,
                                          .back = {this, [this] { back(); }},
                                          .help_id = kHelp,
                                          .width = view_->MiniGameBorder ? kBesideStage : kWidth});
  Common::UI::HeadTitle::Manager::Start();
  view_->SetItemList();
  view_->setNormalCharaColumn(Context::data().userdata().chapter_idol_column);
  // OnStart has read this by now; left on, it would send the next visit through Connect as well.
  HandOver::isFromAvatarScene = false;
  view_->RecordCharaList();

  using Guide = Tutorial::GuideSystem::Manager;
  constexpr int kGuide = QRVFW::Server::TutorialFlagDef::STEP_ADV_CHAPTER_DECK;
  if (Tutorial::Manager::IsTutorial() && Tutorial::Manager::CheckTutorialStatus(kGuide) == 0 &&
      Guide::Create(kGuide))
    Guide::Start();
}

// Also again, when the player has to stay after all.
void Control::listen() {
  view_->isNextScene = false;
  view_->onClickNextScene = {this, [this] { leaveFor(State::Send); }};
  view_->onClickAvator = {this, [this] { OnClickAvator(); }};
}

// ---------------------------------------------------------------- leaving

// From here on the view does nothing more; a second tap meets nobody.
void Control::leaveFor(State state) {
  // The first way out wins: a button or dialog that answers later finds isNextScene set. listen()
  // undoes both changes made here.
  if (view_->isNextScene) return;
  view_->onClickNextScene = nullptr;
  view_->isNextScene = true;
  mode_.set(state);
}

void Control::back() {
  // With a panel open, the first press closes just that, and the question comes with the next.
  if (!view_ || view_->isNextScene || view_->closeOpenPanel()) return;
  ConfirmExit({this, [this] {
                 Sound::PlayCancel();
                 ADVAutoPlayManager::Instance().isAutoPlay = false;
                 leaveFor(State::SendBackScene);
               }});
}

void Control::OnClickAvator() {
  Sound::PlayOk();
  ConfirmExit({this, [this] {
                 Sound::PlayCancel();
                 leaveFor(State::SendPhoto);
               }});
}

void Control::ConfirmExit(Callback<> onDecide) {
  // Send_Init may have left this true in an attempt that was refused; decks the player discards
  // would then be sent after all.
  isSaveDeck = false;
  AskToLeave(*view_, {this, [this, onDecide](Leaving leaving) {
                        // When the unit is to be saved, onDecide runs from saveUnit, once the
                        // server has agreed. Otherwise it runs at once, and discarded decks are
                        // restored after it.
                        if (leaving == Leaving::Save) return saveUnit(onDecide);
                        onDecide();
                        if (leaving == Leaving::Discard) view_->restoreDeck();
                      }});
}

void Control::saveUnit(Callback<> saved) {
  auto request = ChapterSaveDeckRequest::Create(view_->GetCharaList(), view_->GetDeckList());
  auto answered = [this, saved](auto& reply, int, auto& message) {
    // The callback isn't called here, so leaveFor doesn't run and the player stays at the unit
    // with input still working.
    if (!reply) return TellRefused("メンバーを保存できませんでした。", message);
    isSaveDeck = true;
    view_->keepMembers();
    saved();
  };
  Connection::Http::Request(request, {this, answered});
}

void Control::RequestDeckSaveCreate() {
  // Forgets an earlier attempt, whose refusal decksAreSaved would otherwise find again. If nothing
  // is to be saved, the fresh object has to count as done, because the Proc states wait for that.
  saves_ = {};
  if (isSaveDeck) saves_.send(this, *view_);
}

// A deck that the server refuses keeps the player here, with all changes.
bool Control::decksAreSaved() {
  // False means either still waiting or already refused. In the second case goOnHere has set a new
  // state, so the caller must return without setting another.
  if (!saves_.isDone()) return false;
  if (saves_.isRefused()) goOnHere();
  return !saves_.isRefused();
}

void Control::Send_Init() {
  isSaveDeck = true;
  RequestDeckSaveCreate();
}

void Control::Send_Proc() {
  if (!decksAreSaved()) return;
  // Term comes before the request, so that the next update doesn't run this state and send it
  // again. stayHere leads out of Term if the day can't end.
  mode_.set(State::Term);
  RequestChapterEventEnd();
}

void Control::SendPhoto_Init() { RequestDeckSaveCreate(); }
void Control::SendBackScene_Init() { RequestDeckSaveCreate(); }

void Control::SendPhoto_Proc() {
  if (!decksAreSaved()) return;
  isNoreturn = false;
  nextScene_ = "StylingAvatar";
  mode_.set(State::ConfirmDialog);
}

void Control::SendBackScene_Proc() {
  if (!decksAreSaved()) return;
  isNoreturn = true;
  nextScene_ = "Training.Calendar";
  mode_.set(State::ConfirmDialog);
}

void Control::ConfirmDialog_Init() {
  if (!isSaveDeck) return ConfirmDialog_Exit();
  Tell("保存しました", {this, [this] { ConfirmDialog_Exit(); }});
}

void Control::ConfirmDialog_Exit() {
  isNoreturn ? Scenes::ChangeSceneNoReturn(nextScene_) : Scenes::ChangeScene(nextScene_);
  mode_.set(State::Term);
}

// ---------------------------------------------------------------- the end of the day

void Control::RequestChapterEventEnd() {
  auto request = ChapterEventEndRequest::Create();
  request->chara = view_->GetCharaList();
  request->deck = view_->GetDeckList();
  UnitEdit::Cards* cards[] = {&request->use_card0, &request->use_card1, &request->use_card2,
                              &request->use_card3, &request->use_card4};
  // Covers all CHARACTER_NUM places, also those past the chapter's last column. The table has five
  // entries, so CHARACTER_NUM must not exceed 5.
  for (int column = 0; column < UnitEdit::CHARACTER_NUM; ++column)
    *cards[column] = view_->GetCharaSelectCardList(column);
  for (auto& item : view_->getUseItemData()) request->item.push_back(item->uniq_id);

  using Reply = std::shared_ptr<ChapterEventEndResponse>;
  Connection::Http::Request(request, {this, [this](const Reply& reply, int code, auto& message) {
                                        reply ? endDay(*reply) : stayHere(code, message);
                                      }});
}

void Control::endDay(const ChapterEventEndResponse& reply) {
  ItemData::update(reply.use_item);
  Transition::Manager::SetTransitionOnce(Transition::TYPE::SCREEN_01);
  Tutorial::Manager::UpdateFromServer(reply.tuto_up);
  Scenes::ChangeSceneNoReturn("Training.Calendar");
}

// The player is back at the unit and can change all of it.
void Control::goOnHere() {
  // This comes first: while isNextScene is set, closeItems returns early and the item panel would
  // stay open.
  listen();
  view_->closeOpenPanel();
  mode_.set(State::MemberProduce);
}

void Control::stayHere(int code, const std::string& message) {
  // A missing item changes the player's choice; after another refusal the chosen items are still
  // there.
  if (IsItemMissing(code)) {
    platform::Log::warning("アイテム期限切れ");
    view_->dropExpiredItems();
    Tell("使用期限の切れたアイテムがあります。\nもう一度選んでください。");
  } else {
    TellRefused("メンバーを決定できませんでした。", message);
  }
  goOnHere();
}

}  // namespace Vexa::Scenes::Training::MemberProduce
