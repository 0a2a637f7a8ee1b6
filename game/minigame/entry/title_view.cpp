/*
 * Fills the title card of a mini-game and puts the idols' models on their stages. View::OnSetData
 * is the centre: it reads the program's master data, starts loading the models, gives each camera
 * a texture to film into, and hands these textures with the idols' roles and values to the panel,
 * which makes a card for each idol. The next button leads on to the deck scene, pressed by the
 * player or, in AUTO mode, by View::update. The panel's button has to be made by OnSetNextBtn
 * before update can press it.
 */
#include "game/minigame/entry/title_view.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/chara/animator_param.h"
#include "game/chara/sd_character.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "game/data/chara_data.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "game/ui/training/auto_overlay.h"
#include "platform/core/clock.h"
#include "platform/core/rect.h"
#include "platform/render/texture.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Scenes::MiniGame::MGAdvToMg::CharacterData)
KNOWN(Vexa::Scenes::MiniGame::MGAdvToMg::MinigameUseData)
KNOWN(Vexa::Scenes::MiniGame::MGAdvToMg::View)

namespace Vexa::Scenes::MiniGame::MGAdvToMg {

using platform::Ref;
using Maker = QRVFW::uGUI::Manager;
using Loader = Util::Loader::Manager;
using Vexa::Common::SetAnimationContollerParam::SetTriggerX;

namespace {

// An index outside the list gives an empty value, here a null picture or sprite, so callers may
// pass numbers from the server or the master data as they are.
template <class T>
T at(const std::vector<T>& list, int index) {
  return index >= 0 && index < static_cast<int>(list.size()) ? list[index] : T();
}
// An index that fits no entry hides them all.
template <class Nodes>
void showOnly(const Nodes& objects, int index) {
  for (int i = 0; i < static_cast<int>(objects.size()); ++i)
    if (objects[i]) objects[i]->setActive(i == index);
}

}  // namespace

// ---------------------------------------------------------------- an idol's card

std::shared_ptr<platform::Sprite> CharacterData::icon(int parameter) const {
  // Parameters count from 1 and this list from 0: parameter 1 takes the first sprite, while 0
  // becomes -1 and gives none.
  return at(_iconSprite, parameter - 1);
}

void CharacterData::setIdol(int idol, std::shared_ptr<platform::Texture> picture) {
  auto base = Context::data().basedata()->GetCharaBase(idol);
  nameText->setText(base ? base->name : "");
  charaTexture->setTexture(std::move(picture));
}

void CharacterData::OnSetPosition(const std::string& role, int parameter) {
  paramIcon->setSprite(icon(parameter));
  positionText->setText(role);
}

void CharacterData::OnSetUseParam(const charaData& idol) {
  for (std::size_t i = 0; i < useParamObj.size(); ++i) {
    // Looks for the same parameter further forward in the list. With {1, 3, 4, 3} the search for
    // the last entry stops at index 1 instead of 3, so the fourth place is hidden and 3 is shown
    // once.
    bool isThere = i < idol.useParam.size();
    // The program's own parameter, unless it is among the others.
    bool isDouble = isThere && std::find(idol.useParam.begin(), idol.useParam.begin() + i,
                                         idol.useParam[i]) != idol.useParam.begin() + i;
    useParamObj[i]->setActive(isThere && !isDouble);
    // Places beyond the list are hidden already and have no value to read.
    if (!isThere) continue;
    useParamObj[i]->find("icon")->component<platform::Image>()->setSprite(icon(idol.useParam[i]));
    useParamObj[i]
        ->find("txt_value")
        ->component<platform::Text>()
        ->setText(std::to_string(idol.useParamValue[i]));
  }
}

// ---------------------------------------------------------------- the program

void MinigameUseData::OnSetTitle(int castSize, const std::string& title) {
  stageNameText->setText("参加人数：" + std::to_string(castSize) + "人");
  gameTitleText->setText(title);
  desc_txt->setText(Context::data().basedata()->GetMessage("ANNOTATION_ADV_TO_MG"));
}

void MinigameUseData::OnSetGoal(int stars, int goalRank, bool isEvent) {
  difficulty->OnSetDifficulty(stars, isEvent ? 4 : 5, false);
  rank->SetRank(goalRank);
}

void MinigameUseData::OnSetCharacter(const std::vector<charaData>& idols,
                                     const std::vector<std::shared_ptr<platform::Texture>>& pictures) {
  std::vector<Ref<CharacterData>> cards;
  for (std::size_t i = 0; i < idols.size(); ++i) {
    auto card = Maker::Create<CharacterData>("Prefabs/Scenes/MiniGame/MGAdvToMg/character_item",
                                             {.root = nullCharacter});
    if (!card) return;
    card->setIdol(idols[i].charaId, at(pictures, static_cast<int>(i)));
    card->OnSetPosition(idols[i].castName, idols[i].importantParam);
    card->OnSetUseParam(idols[i]);
    cards.push_back(card);
  }
  // Moves cards to the front of the row so that the first idol stands in the middle. Five cards
  // made as 0 1 2 3 4 become 2 0 1 3 4 and then 4 2 0 1 3; three become 2 0 1.
  if (cards.size() >= 3) cards[2]->node().setAsFirst();
  if (cards.size() == 5) cards[4]->node().setAsFirst();
}

void MinigameUseData::OnSetGameImage(int type, int gameId) {
  // The frames are indexed by the type itself, the other two lists from 0: type 2 shows frame 2,
  // but object and icon 1.
  showOnly(frameBase, type);
  showOnly(gameTypeObj, type - 1);
  gameTypeIcon->setSprite(at(gameTypeIconImage, type - 1));
  auto game = Context::data().basedata()->GetMinigameBase(gameId);
  if (!game) return;
  Loader::LoadTexture(game->bg_thumbnail + ".png", "MGAdvToMg", bgTexture);
  Loader::LoadTexture(game->file_name + ".png", "MGAdvToMg", posterTex);
  subParamIcon->setSprite(at(paramIconAry, game->plus_param));
}

void MinigameUseData::OnSetNextBtn() {
  using namespace Vexa::Common::UI::CommonButton;
  // A second call keeps the button that is there.
  if (spBtnView) return;
  auto go = [this] {
    // Locked before the scene changes, so that a second press can't ask for the change again.
    spBtnView->button()->setInteractable(false);
    Util::Sound::Player::PlayOk();
    QRVFW::Scene::Manager::ChangeSceneNoReturn("MiniGame.MGDeck");
  };
  auto made = ButtonManager::CreateButton(ButtonManager::Type::Sp, "進む", spBtnRoot, {this, go});
  spBtnView = made ? made->component<SpButtonView>() : nullptr;
  if (!spBtnView) return;
  spBtnView->node().rect()->stretch();
  spBtnView->SetInfoLabel("");
  SetTriggerX(spBtnView->animator(), "entry");
}

// ---------------------------------------------------------------- the idols

void View::OnSetData(const Reply& reply, const Ref<MinigameUseData>& panel) {
  auto master = Context::data().basedata();
  int gameId = MGContext::data().GetGameId();
  auto game = master->GetMinigameBase(gameId);
  // Leaving here keeps isInitialized false, so update never touches the panel, which is not set
  // yet.
  if (!game) return;
  minigameUseData = panel;
  // Limited to the places on the stage, because the loops here and in LoadModel index charRootPos
  // by it. charaCamera needs at least as many entries.
  characterNum = std::clamp(game->chara_max, 0, static_cast<int>(charRootPos.size()));
  modelManager = modelBaseObj->find("ModelManager")
                     ? modelBaseObj->find("ModelManager")->component<Vexa::Common::SDLoadManager>()
                     : nullptr;
  // Needs modelManager and characterNum, both set just above.
  LoadModel(reply);

  // Collects the first three parameters that the game's type marks, then adds the program's own.
  // Marks at 1, 3, 4 and 5 with an own parameter of 3 give {1, 3, 4, 3}; OnSetUseParam hides the
  // double. Without a type only the own one is left.
  std::vector<int> used;
  if (auto type = master->GetMinigameTypeBase(game->type))
    for (int id = 1; id < static_cast<int>(type->para.size()) && used.size() < 3; ++id)
      if (type->para[id]) used.push_back(id);
  used.push_back(game->plus_param);
  const std::string roles[] = {game->cast1, game->cast2, game->cast3, game->cast4, game->cast5};
  const int roleParameters[] = {game->cast_param1, game->cast_param2, game->cast_param3, game->cast_param4,
                                game->cast_param5};
  constexpr int kSize = 512, kSamples = 4;
  std::vector<charaData> idols;
  std::vector<std::shared_ptr<platform::Texture>> pictures;
  for (int i = 0; i < characterNum && i < static_cast<int>(reply.chara_info_list.size()); ++i) {
    // Camera and card share one texture, so the card shows what the camera films.
    charaCamera[i]->setTarget(
        pictures.emplace_back(platform::Texture::makeTarget(kSize, kSize, true, kSamples)));
    // A place without an idol keeps its card.
    using Info = ::HttpRequest::Minigame::SvMinigameCharaInfo;
    // An empty entry still adds an idol and a picture, so that both lists keep the same index as
    // the roles.
    const Info info = reply.chara_info_list[i] ? *reply.chara_info_list[i] : Info();
    charaData& idol = idols.emplace_back(charaData{info.id, roleParameters[i], roles[i], used, {}});
    for (int parameter : used) {
      // An unknown parameter counts as 0 instead of being left out, which keeps the values in step
      // with the parameters.
      bool isKnown = parameter >= 1 && parameter <= static_cast<int>(info.param.size());
      idol.useParamValue.push_back(isKnown ? info.param[parameter - 1] : 0);
    }
  }
  panel->OnSetCharacter(idols, pictures);
  // A rarity from 1 on replaces the program's own difficulty and also marks the goal as an
  // event's; below that game->diff is shown.
  panel->OnSetGoal(reply.rarity >= 1 ? reply.rarity : game->diff, reply.goal_rank, reply.rarity >= 1);
  panel->OnSetGameImage(game->type, gameId);
  panel->OnSetTitle(characterNum, game->name);
  using Overlay = Training::Calendar::AutoPlayOverlay;
  if (Training::ADVAutoPlayManager::Instance().isAutoPlay)
    Overlay::CreateAutoPlayOverlayUI({}, Overlay::DispType::_type01, true);
  // Set last, since update relies on the panel and counts its time from here.
  isInitialized = true;
}

// They go along to the deck and onto the stage.
void View::LoadModel(const Reply& reply) {
  auto game = Context::data().basedata()->GetMinigameBase(MGContext::data().GetGameId());
  if (!modelManager || !game) return;
  const int groups[] = {game->cast1_model_id, game->cast2_model_id, game->cast3_model_id,
                        game->cast4_model_id, game->cast5_model_id};
  // The animation controllers are named after this and the place, counted from 1: the first place
  // of a deck drama gets ctl_minidrama_deck_A00_1.overridecontroller.
  std::string family = game->standby == "deck_drama" ? "ctl_minidrama_deck_A00" : game->standby;
  std::vector<Vexa::Common::CharaModelData> models;
  for (int i = 0; i < characterNum && i < static_cast<int>(reply.chara_info_list.size()); ++i) {
    // A missing idol is skipped, but posId keeps the place's number, so the others don't move up.
    if (!reply.chara_info_list[i]) continue;
    int idol = reply.chara_info_list[i]->id;
    auto own = CharaData::getByCharaId(idol);
    // Her own costume goes first; 0 means there is none, and the role's model group is taken.
    int costume = own ? own->costumeGroupId() : 0;
    models.push_back({.modelId = costume != 0 ? costume : groups[i],
                      .charId = idol,
                      .posId = i,
                      .ctlName = family + "_" + std::to_string(i + 1) + ".overridecontroller",
                      .parent = charRootPos[i],
                      .act = {this, [](const auto& idol) { SetTriggerX(idol->mAnimator, "onSet"); }}});
  }
  // Passed along as the callback of the group load, because the list of current idols is read only
  // when it runs.
  auto keep = [this] {
    std::vector<Vexa::Common::SDLoadManager::Idol> idols;
    for (int i = 0; i < characterNum; ++i) idols.push_back(modelManager->CurrentCharDataList[i]);
    MGContext::data().SDCharaData().SetSDCharData(std::move(idols));
  };
  modelManager->GroupLoadData(models, {this, keep});
}

void View::update() {
  if (!isInitialized || isNext || !Training::ADVAutoPlayManager::Instance().isAutoPlay) return;
  // Time counts only while AUTO is on; switching it off keeps what has been counted.
  autoTimer += platform::Clock::delta();
  // If the button is still missing after the wait, it is pressed in the first update that finds
  // it.
  if (autoTimer < AUTO_WAIT || !minigameUseData->SpBtn()) return;
  // Set before the click, so that AUTO presses once.
  isNext = true;
  minigameUseData->SpBtn()->button()->click();
}

}  // namespace Vexa::Scenes::MiniGame::MGAdvToMg
