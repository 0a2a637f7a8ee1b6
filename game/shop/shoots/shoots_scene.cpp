/*
 * Leads the screen through choosing, staging and results, and makes the calls to the server for
 * it. connect() ties the view's slots to methods here; their answers are stored in resGacha,
 * resExecGacha or resRedraw before the state is set, because the ..._Init() methods fill the view
 * from them. The view's gachaMode and redraw tell whether photos may still be taken again, and so
 * whether a result is kept at once or after a choice. Update() looks for the end of the staging
 * before it runs the state.
 */
#include "game/shop/shoots/shoots_scene.h"

#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "framework/http/manager.h"
#include "framework/scene/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/shop/staging/gacha_art_manager.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/text_window.h"
#include "game/ui/window/web_view.h"

KNOWN(Vexa::Scenes::Gacha::GachaTop::Scene)

namespace Vexa::Scenes::Gacha::GachaTop {

using namespace ::HttpRequest::Gacha;
using Header = Common::UI::Header::Manager;
using Title = Common::UI::HeadTitle::Manager;
using QRVFW::Server::AddCauseDef;
using QRVFW::Server::GameDef;
using Scenes = QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;

// A null prize counts as no photo. The cause isn't looked at here; isSinglePhoto() does that
// itself.
static bool isPhoto(const platform::Shared<::HttpRequest::Util::SvPrize>& prize) {
  return prize && prize->type == GameDef::PRIZE_TYPE_CARD;
}

// ---------------------------------------------------------------- its life

void Scene::ReceiveArgument(const std::string&, const platform::Array<int>& ids) {
  if (!ids.empty()) first_gacha_id = ids[0];
}

void Scene::OnInitScene() {
  mode_.enabledChangeStateLog = true;
  bg_ = Common::UI::SystemBG::View::Create(GroupName);
  view_ = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/Gacha/GachaTop/UI/ui_gacha_new",
                                             {.group = GroupName});
  view_->panelTop.root->setActive(false);  // until there is something to choose
}

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] { GetGachaStatusHttp(true); });
}

void Scene::OnStartControl() {
  onStartControlOnce.exec([this] { connect(); });
}

void Scene::Update() {
  // The view must not be touched any more once the scene is being destroyed.
  if (state == Base::State::Destroy) return;
  CheckGachaEffect();
  mode_.proc();
}

void Scene::OnDestroyScene() {
  // The staging was made without the group's name, so it is removed by itself before the group is
  // cleared.
  if (view_ && view_->staging) view_->staging->node().remove();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Header::Dispose();
  Title::Dispose();
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

// ---------------------------------------------------------------- the lineup

void Scene::GetGachaStatusHttp(bool setState) {
  // With setState the answer leads to the shoots to choose from. Without it the lineup and balance
  // are renewed behind whatever is shown, unless photos wait to be kept.
  Connection::Http::Request(GachaRequest::Create(),
                            {this, [this, setState](auto& reply, int, const std::string& message) {
                               if (!reply) return tell(message, setState ? &Scene::showLastLineup : nullptr);
                               // The old lineup is taken out in the same step, as it is needed for
                               // the comparison. On the first answer there is none, and nothing
                               // counts as different.
                               auto before = std::exchange(resGacha, reply);
                               Header::SetHeadStatus(reply->header);
                               showLineup(setState, before && !isSameLineup(*before, *reply));
                             }});
}

// Whether the same shoots can be chosen.
bool Scene::isSameLineup(const GachaResponse& a, const GachaResponse& b) {
  // Compares the ids in their order. A changed price or text alone doesn't count as another
  // lineup.
  return std::ranges::equal(a.info_list, b.info_list,
                            [](auto& one, auto& other) { return one->id == other->id; });
}

void Scene::showLineup(bool setState, bool isOther) {
  // Photos still wait for the player's choice, so their result is asked for and shown instead of
  // the lineup. This happens even when setState is false.
  if (resGacha->has_redraw) {
    RedrawGachaStatusHttp(false, false);
    view_->gachaMode = GachaMode::ResultReDraw;
    return;
  }
  view_->gachaTopData = resGacha;
  enableBack = true;
  // Renews the shown balance while the player is choosing, for instance after diamonds were
  // bought.
  if (mode_.isState(State::GachaTop)) view_->SetCPAndTicket();
  if (!setState) return;
  if (isOther) mode_.init(State::None);  // else the old shoots would stay
  mode_.set(State::GachaTop);
  // One redraw shoot among the offers is enough to put the whole screen into that mode.
  bool isRedraw = std::ranges::any_of(
      resGacha->info_list, [](auto& info) { return info->gacha_type == GameDef::GACHA_TYPE_REDRAW; });
  view_->gachaMode = isRedraw ? GachaMode::TopReDraw : GachaMode::TopNormal;
  // The id given to the scene is used up by the first normal lineup, so later ones don't jump back
  // to it. In a redraw it is left for later.
  if (!isRedraw && first_gacha_id != 0) view_->firstGachaId = std::exchange(first_gacha_id, 0);
}

// When the server refuses to tell a new one.
void Scene::showLastLineup() {
  // The last lineup is of use only if it offers shoots. It is then passed as a different one, so
  // that the state is entered anew.
  if (!resGacha || resGacha->has_redraw) return goHome();
  showLineup(true, true);
}

void Scene::reloadLineup() {
  mode_.init(State::None);
  view_->ClearGachaTop();
  GetGachaStatusHttp(true);
}

// The step in then runs when OK is pressed, not before. Null just closes the window.
void Scene::tell(const std::string& message, void (Scene::*then)()) {
  auto window = Common::UI::TextWindow::View::Create(
      "確認", message.empty() ? "フォト撮影の情報を受け取れませんでした。" : message);
  window->SetButton(0, "OK", Common::UI::BaseWindow::View::BUTTON_COLOR::Blue,
                    {this,
                     [this, then] {
                       Sound::PlayOk();
                       if (then) (this->*then)();
                     }},
                    true);
}

void Scene::goHome() {
  mode_.init(State::None);
  Scenes::ChangeSceneNoReturn("Home");
}

// ---------------------------------------------------------------- photos that may be taken again

void Scene::RedrawGachaStatusHttp(bool ok, bool redraw) {
  // Three uses: (true, false) keeps the photos, (false, true) takes them again, and (false, false)
  // only asks for those that wait.
  bool keeps = ok && !redraw, retakes = redraw && !ok;
  auto answered = [=, this](const std::shared_ptr<GachaRedrawResponse>& reply, int,
                            const std::string& message) {
    // Without the photos that wait there is nothing to choose here.
    if (!reply) return tell(message, keeps || retakes ? &Scene::reloadLineup : &Scene::goHome);
    // Stored before the state is set, as the staging and the result both prefer it to
    // resExecGacha.
    resRedraw = reply;
    view_->redraw = true;
    if (ok) return keepRedraw();
    if (retakes) view_->gachaMode = GachaMode::ResultReDraw;
    // Photos taken again are staged like a new shoot; those that merely wait are shown as a result
    // at once.
    State next = retakes ? State::GachaEffect : State::GachaDropTen;
    if (mode_.isState(next)) mode_.init(State::None);  // shown anew
    mode_.set(next);
  };
  Connection::Http::Request(
      GachaRedrawRequest::Create(keeps ? REDRAW_OK : REDRAW_NG, retakes ? REDRAW_OK : REDRAW_NG),
      {this, answered});
}

void Scene::keepRedraw() {
  view_->redraw = false;
  // The answer is taken out here, so that a later staging or result can't show these photos again.
  // It was stored just before the call and isn't null.
  auto reward = std::exchange(resRedraw, {})->reward;
  // Only now do the photos become the player's, since the server has confirmed the choice.
  view_->prizeList = PrizeData::add(reward);
  view_->limitBreakReward = reward;
  platform::Callback<> then{this, [this] { GetGachaStatusHttp(true); }};
  // The lineup is loaded after the limit break window has closed, or right away when there is no
  // reward to show.
  reward ? view_->SetLimitBreak(view_->prizeList, then) : then();
}

// ---------------------------------------------------------------- a shoot

void Scene::exec(ExecSlot slot) {
  view_->resultClearFlag = false;
  view_->ClearCardMImage();
  view_->ClearCardSImage();
  Sound::PlayOk();
  // shoot() must have set selectGachaInfo before, as it is read here without a check.
  auto& chosen = *view_->selectGachaInfo;
  Connection::Http::Request(
      GachaExecRequest::Create(chosen.id, chosen.first, chosen.multi > 0 ? 1 : 0, chosen.again),
      {this, [this, slot](auto& reply, int code, const std::string& message) {
         // A shoot counts as done only with code 0 and an answer. Otherwise the buttons, which the
         // confirmation turned off, are turned on again.
         if (GachaExexResCheck(code, message) == 0 && reply)
           executed(slot, reply);
         else
           view_->BtnViewEnable(true);
       }});
  // Runs as soon as the request is sent, not when it is answered. Until then the disabled buttons
  // hold back a second shoot.
  view_->pressGacha = false;
}

void Scene::executed(ExecSlot slot, const std::shared_ptr<GachaExecResponse>& reply) {
  // All slots are emptied first, so that exactly one is filled: the results look for whichever is
  // set. resRedraw has to go too, or the old photos would be staged instead.
  resExecGacha = {};
  resExecGacha[slot] = reply;
  resRedraw = nullptr;
  // Photos that may be taken again aren't the player's before they have been kept.
  bool isKept = slot != kTen || view_->gachaMode == GachaMode::TopNormal ||
                view_->gachaMode == GachaMode::ResultNormalTen;
  if (isKept) {
    view_->prizeList = PrizeData::add(reply->reward);
    view_->limitBreakReward = reply->reward;
    // Diamonds are taken from the shown balance together with the prizes. A shoot that may be
    // taken again does neither here.
    ExecMinusDia();
  }
  if (slot == kOne) GetGachaStatusHttp(false);
  mode_.set(State::GachaEffect);
}

int Scene::GachaExexResCheck(int code, const std::string& message) {
  using Any = QRVFW::Common::Server::ResCode;
  using Game = QRVFW::Server::ResCode;
  // These refusals are told to the player, and the lineup is loaded again after OK. For other
  // codes no window opens; the code is returned in both cases for exec() to judge.
  constexpr int kTold[] = {Any::CP_LESS,
                           Game::ERR_LESS_ITEM_COUNT,
                           Game::GACHA_INVALID_TYPE,
                           Game::GACHA_FINISH,
                           Game::GACHA_CONTINUOUS_DISCOUNT_FINISH,
                           Game::GACHA_LIMIT_COUNT_OVER};
  if (std::ranges::count(kTold, code) > 0) tell(message, &Scene::reloadLineup);
  return code;
}

// Until the server tells the new balance.
void Scene::ExecMinusDia() {
  if (!view_ || !view_->gachaTopData || !view_->gachaTopData->header) return;
  auto& user = view_->gachaTopData->header->user;
  if (!user || !user->cp) return;
  // The amounts come from the check before the confirmation. With 500 bought and 120 free, a price
  // of 300 leaves 320 and 0; after a ticket shoot both amounts are 0.
  user->cp->buy -= view_->minusDiaBuy;
  user->cp->free -= view_->minusDiaFree;
  Header::SetHeadStatusCP(user->cp);
}

// ---------------------------------------------------------------- what the buttons do

void Scene::connect() {
  View& view = *view_;
  view.onClickBackInTop = {this, [] {
                             Sound::PlayCancel();
                             if (Scenes::IsBackScene())
                               Scenes::BackSceneResultNothing();
                             else
                               Scenes::ChangeSceneNoReturn("Home");
                           }};
  view.onClickStartGachaOne = {this, [this] { exec(kOne); }};
  view.onClickStartGachaTen = {this, [this] { exec(kTen); }};
  view.onClickStartGachaSpecial = {this, [this] { exec(kSpecial); }};
  view.onClickRedrawStart = {this, [this] {
                               leaveResult();
                               // Asks for new photos; the answer sets the staging going. The press
                               // is released right after, as in exec().
                               RedrawGachaStatusHttp(false, true);
                               view_->pressGacha = false;
                             }};
  view.onClickRedrawOK = {this, [this] {
                            Sound::PlayOk();
                            Header::End();
                            Title::End();
                            RedrawGachaStatusHttp(true, false);
                          }};
  view.onClickAfterRedraw = {this, [this] {
                               leaveResult();
                               Scenes::ChangeSceneNoReturn("Home");
                             }};
  view.onClickStartGachaOk = {this, [this] {
                                constexpr int kFirstChannel = 0;
                                // Keeps the sound from playing on top of one that is still running
                                // on that channel.
                                if (!Sound::IsPlay(kFirstChannel)) Sound::PlayOk();
                                GetGachaStatusHttp(true);
                                Header::End();
                                Title::End();
                                mode_.init(State::GachaTop);
                              }};
  view.onTapScreen = {this, [this] { tapped(); }};
  constexpr int kOdds = 10;
  // The address is looked up at the press and not here, because selectGroupId changes with the
  // chosen group.
  view.onClickPercentage = {
      this,
      [this] { openPage("提供割合", Context::data().basedata()->GetUrlData(kOdds, view_->selectGroupId)); }};
  view.onClickDitail = {this, [this] { openPage("フォト撮影詳細", view_->selectDetailInfo->url); }};
  view.onClickAfterBuyDia = {this, [this] {
                               // The state is kept, so the player stays with the chosen shoots and
                               // just sees the new balance.
                               GetGachaStatusHttp(false);
                               resRedraw = nullptr;
                             }};
  constexpr int kHelp = 7;
  view.onClickHelpButton = Title::GetHelpAction(kHelp);
}

void Scene::leaveResult() {
  view_->resultClearFlag = false;
  view_->ClearCardMImage();
  view_->ClearCardSImage();
  Header::End();
  Title::End();
  Sound::PlayOk();
}

void Scene::openPage(const char* title, const std::string& url) {
  if (url.empty()) return;
  Sound::PlayOk();
  // An address without a scheme is a path on the game's server and gets its root in front; a full
  // one is used as it is.
  bool isOfServer = url.find("://") == url.npos;
  Common::UI::WebView::View::Create(title, isOfServer ? QRVFW::Http::Manager::ServerRoot("sim") + url : url);
}

// Anywhere on the screen, while a shoot is staged.
void Scene::tapped() {
  if (!mode_.isState(State::GachaEffect) || !view_->staging) return;
  // The first tap starts the show and the next ones skip ahead. A tap after the end sets None, and
  // from then on the view's stage() ignores taps.
  if (view_->effectMode == Effect::Running) {
    view_->staging->m_start = true;
    view_->effectMode = Effect::ShowCard;
  } else if (view_->effectMode == Effect::ShowCard) {
    if (view_->staging->m_end)
      view_->effectMode = Effect::None;
    else
      view_->staging->m_skip = true;
  }
}

// ---------------------------------------------------------------- what is seen

// Only above the results: the shoots to choose from fill the whole screen.
void Scene::showBars() {
  // Made with the first result and only started again for later ones. leaveResult() and the OK
  // slots end them.
  barsOnce.exec([] {
    Header::Create(Common::UI::Header::TYPE::NORMAL);
    Title::Create({.title = "フォト撮影", .info = "フォト撮影結果", .help_id = -1});
  });
  Header::Start();
  Title::Start();
}

void Scene::GachaSetActive(State shown) {
  if (shown == State::None) return;
  // Photos that are taken again come from their results: the shoots have gone by then.
  bool isTop = shown == State::GachaTop || (shown == State::GachaLoad && view_->panelTop.root->active());
  if (!isTop) view_->ClearGachaTop();
  // The staging fills the screen, so the background is off for that state alone.
  bg_->node().setActive(shown != State::GachaEffect);
  view_->panelTop.root->setActive(isTop);
  view_->panelOne.root->setActive(shown == State::GachaDropOne);
  view_->panelTen.root->setActive(shown == State::GachaDropTen);
}

void Scene::GachaTop_Init() {
  // Takes back what the confirmation of the last shoot had turned off.
  view_->BtnViewEnable(true);
  GachaSetActive(State::GachaTop);
  Sound::PlayHomeBGM();
  // Without any shoot there is nothing to build, and the player is sent home after OK.
  if (resGacha->info_list.empty()) {
    auto window = Common::UI::TextWindow::View::Create(
        "フォト撮影", "「フォト撮影」が出来ませんので、\nホーム画面に移動します。");
    window->SetButton(0, "OK", Common::UI::BaseWindow::View::BUTTON_COLOR::Blue,
                      {this,
                       [this] {
                         Sound::PlayOk();
                         goHome();
                       }},
                      true);
    return;
  }
  view_->SetGachaTop();
  view_->GachaButtonName(resGacha);
}

void Scene::GachaEffect_Init() {
  // Stays None if there is nothing to stage; otherwise SetGachaEffect() moves it on.
  view_->effectMode = Effect::None;
  GachaSetActive(State::GachaLoad);
  // At most one slot is filled, so the first one found is the last shoot. Photos from resRedraw
  // come before it.
  auto filled = std::ranges::find_if(resExecGacha, [](auto& exec) { return exec != nullptr; });
  View::Reward reward = resRedraw                      ? resRedraw->reward
                        : filled != resExecGacha.end() ? (*filled)->reward
                                                       : View::Reward();
  // Has to be checked before the staging is made, as that reads the reward without a test.
  if (!reward || std::ranges::none_of(reward->prize, isPhoto)) return reloadLineup();  // nothing to show
  view_->SetGachaEffect(reward->prize, reward->effect, reward->bg_effect, reward);
  Sound::PlayBGM(Util::Sound::BGM_ID::bgm_03_0042);
}

// The shoots stay until the stage can be seen.
void Scene::GachaEffect_Proc() {
  // The staging couldn't be made, so the photos are shown without it.
  if (!view_->staging) return showResult();
  if (view_->staging && !view_->staging->IsLoadEnd()) return;
  view_->BtnViewErase();
  GachaSetActive(State::GachaEffect);
}

void Scene::CheckGachaEffect() {
  // m_end is set by the skip button, among others. It is reset below, and the staging is only
  // hidden: it is removed when the next one is made or the scene is destroyed.
  if (!mode_.isState(State::GachaEffect) || !view_->staging || !view_->staging->m_end) return;
  view_->effectMode = Effect::None;
  showResult();
  view_->staging->m_end = false;
  view_->staging->node().setActive(false);
}

void Scene::showResult() {
  GachaMode& mode = view_->gachaMode;
  // Taken before anything changes, because mode refers to the view's own field and is overwritten
  // below.
  bool isNormal = mode == GachaMode::TopNormal || mode == GachaMode::ResultNormalOne ||
                  mode == GachaMode::ResultNormalTen;
  // Photos that may be taken again use the panel for several, however many there are.
  if (view_->redraw) {
    mode_.set(State::GachaDropTen);
    mode = GachaMode::ResultReDraw;
    return;
  }
  if (std::ranges::none_of(resExecGacha, [](auto& exec) { return exec != nullptr; })) return;
  mode_.set(isSinglePhoto() ? State::GachaDropOne : State::GachaDropTen);
  if (isNormal) {
    // Fetches the new balance and lineup behind the result, without leaving it.
    GetGachaStatusHttp(false);
    // A special shoot counts as ResultNormalTen as well, even when it brought a single photo.
    mode = resExecGacha[kOne] ? GachaMode::ResultNormalOne : GachaMode::ResultNormalTen;
  } else if (mode != GachaMode::None) {
    // From here on the result offers to take the photos again, and the next press of that button
    // asks for a redraw.
    mode = GachaMode::ResultReDraw;
  }
}

// Photos that were there already bring prizes of their own, and a charge photo may come with the one.
bool Scene::isSinglePhoto() const {
  if (resExecGacha[kOne]) return true;
  // Counts just the photos that were drawn. A special shoot with one drawn and one charge photo
  // gives 1 and uses the small panel; one with ten drawn doesn't.
  auto isSingle = [](auto& exec) {
    return exec && exec->reward && std::ranges::count_if(exec->reward->prize, [](auto& prize) {
                                     return isPhoto(prize) && prize->cause == AddCauseDef::GACHA;
                                   }) == 1;
  };
  return std::ranges::any_of(resExecGacha, isSingle);
}

void Scene::GachaDropOne_Init() {
  showBars();
  // One slot at most is filled, so the panel is laid out once.
  for (auto& exec : resExecGacha)
    if (exec && exec->reward) view_->SetOneGachaData(exec->reward->prize);
  // Must follow the filling, which starts by hiding both result panels.
  GachaSetActive(State::GachaDropOne);
  view_->GachaButtonName(resGacha);
  Sound::PlayHomeBGM();
}

void Scene::GachaDropTen_Init() {
  showBars();
  View::Reward reward = resRedraw ? resRedraw->reward : View::Reward();
  // A reward from resRedraw wins; otherwise the slot that was filled is taken. kOne isn't asked,
  // as its result belongs to the other panel.
  for (ExecSlot slot : {kTen, kSpecial})
    if (!reward && resExecGacha[slot]) reward = resExecGacha[slot]->reward;
  if (reward) view_->SetTenGachaData(reward->prize);
  // Turns the panel on only now: SetTenGachaData() hides it and doesn't show it again itself.
  GachaSetActive(State::GachaDropTen);
  view_->GachaButtonName(resGacha);
  Sound::PlayHomeBGM();
}

}  // namespace Vexa::Scenes::Gacha::GachaTop
