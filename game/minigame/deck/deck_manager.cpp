/*
 * Reads the mini-game's master data, turns the server's answer into SelectCharaList and brings
 * that deck to the screen with its models. Initialize comes first, since it sets the number of
 * slots, the roles' parameters and SkillMax, which SetResData uses to fill the slots. OnSetUp then
 * connects the views, prepares the frames and loads the models; after a restart SetUpRestart does
 * a shorter version that only gets the idols ready for the game. SelectCharaList is the shared
 * state: a slot whose charId is below 1 is empty.
 */
#include "game/minigame/deck/deck_manager.h"

#include "game/chara/animator_param.h"
#include "game/chara/sd_character.h"
#include "game/data/auto_play.h"
#include "game/data/chara_data.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/front_view.h"
#include "game/minigame/deck/middle_view.h"
#include "game/ui/screen/header.h"
#include "platform/render/texture.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::MGDeckManager)

// The deck from the server's answer to the screen.

namespace Vexa::Scenes::MiniGame::MGDeck {

using platform::Callback;
using Vexa::Common::CharaModelData;
using Vexa::Common::SetAnimationContollerParam::SetTriggerX;
using Auto = Training::ADVAutoPlayManager;
using AutoType = Auto::AutoPlayType;

const std::vector<std::string>& MGDeckManager::GetParamName() {
  static const std::vector<std::string> names(IdolParameters::kNames.begin(), IdolParameters::kNames.end());
  return names;
}

// Ids count from 1, so id 1 is the first sprite; an id outside the list gives null.
std::shared_ptr<platform::Sprite> MGDeckManager::paramIcon(int id) const {
  return id >= 1 && id <= static_cast<int>(spriteAry.size()) ? spriteAry[id - 1] : nullptr;
}

int MGDeckManager::helpPage() const { return Kind::of(CurrentGameType).helpWithDeck; }

void MGDeckManager::awake() {
  constexpr int kSize = 512, kSamples = 4;
  // Each camera draws into a texture of its own, which slotPicture hands out for the slot with the
  // same index.
  for (auto& camera : cameras) camera->setTarget(platform::Texture::makeTarget(kSize, kSize, true, kSamples));
}

std::shared_ptr<platform::Texture> MGDeckManager::slotPicture(int slot) const {
  return slot >= 0 && slot < static_cast<int>(cameras.size()) ? cameras[slot]->target() : nullptr;
}

// ---------------------------------------------------------------- the game

void MGDeckManager::Initialize() {
  auto& play = MGContext::data();
  play.resultScoreData.charScore.clear();
  CurrentGameId = play.GetGameId();
  CurrentGameType = play.GetGameType();
  // -1 means that no slot is marked.
  CurrentFrameId = CurrentSkillFrameId = -1;
  GameTypeName = Kind::of(CurrentGameType).name;
  // Without a header SkillMax keeps the value it had. It is capped because each idol has only
  // PLACES places for skills.
  if (auto& head = Vexa::Common::UI::Header::Manager::GetHomeHeader(); head && head->user)
    SkillMax = std::min(head->user->skill_max, MGCharaInfoList::PLACES);

  auto master = Context::data().basedata();
  BaseData = master->GetMinigameBase(CurrentGameId);
  // Everything below keeps its earlier value in that case, the number of slots included.
  if (!BaseData) return platform::Log::error("no mini-game " + std::to_string(CurrentGameId));
  const auto& game = *BaseData;
  UseCharacterNum = std::clamp(game.chara_max, 0, MAX_SLOTS);
  modelIdAry = {game.cast1_model_id, game.cast2_model_id, game.cast3_model_id, game.cast4_model_id,
                game.cast5_model_id};
  CastParamList = {game.cast_param1, game.cast_param2, game.cast_param3, game.cast_param4, game.cast_param5};
  castNames = {game.cast1, game.cast2, game.cast3, game.cast4, game.cast5};
  mMGModelManager->SetDefaultModelId({modelIdAry.begin(), modelIdAry.end()});
  std::string family = game.standby == "deck_drama" ? "ctl_minidrama_deck_A00" : game.standby;
  // The file names count from 1, the slots from 0: the first entry ends in
  // "_1.overridecontroller".
  std::vector<std::string> controllers;
  for (int slot = 1; slot <= UseCharacterNum; ++slot)
    controllers.push_back(family + "_" + std::to_string(slot) + ".overridecontroller");
  mMGModelManager->LoadAnimContoller(std::move(controllers));

  // The main parameters come first, in ascending order, and plus_param is added last without
  // regard to PARAM_NUM. If para marks 1 and 3, there is room for both and plus_param is 2, the
  // list is 1, 3, 2. UpdateSelectCharaUpScore matches scores to it by position, so the order must
  // agree with that of GetScore.
  UseParamList.clear();
  auto add = [this](int id) { UseParamList.push_back({id, paramIcon(id), IdolParameters::name(id)}); };
  if (auto type = master->GetMinigameTypeBase(CurrentGameType))
    for (int id = 1; id < static_cast<int>(type->para.size()); ++id)
      if (type->para[id] && UseParamList.size() < PARAM_NUM) add(id);
  add(game.plus_param);

  IsAdv = isAuto = isSkillAuto = isUseSpZeroAuto = false;
  // After a restart the story and AUTO flags all stay off, which also keeps update idle.
  if (play.IsRestart) return;
  IsAdv = play.GetAdvFlg();
  auto& settings = Auto::Instance();
  isAuto = settings.isAutoPlay;
  isSkillAuto = settings.isAutoPlayType(AutoType::AUTO_MG_SKILL);
  isUseSpZeroAuto = settings.isAutoPlayType(AutoType::AUTO_MG_SP0);
}

// ---------------------------------------------------------------- the answer

void MGDeckManager::SetResData(const platform::Shared<MinigameDeckSelectResponse>& reply) {
  ResData = MGResData(reply);
  // Must be replaced before SetInitSelectChara, which looks up every idol's values in it.
  CharInfoList = MGCharaInfoList(reply ? reply->chara_info_list : MGCharaInfoList::Infos());
  SetInitSelectChara();
  if (IsAdv) fillForStory();
}

// Nobody is chosen by hand there: an empty slot goes to whoever of the unit has none.
void MGDeckManager::fillForStory() {
  for (auto& info : CharInfoList.ToArray()) {
    // The first empty slot is searched again for each idol. With slots 4, 0, 0 and a unit of 4, 5,
    // 6, idol 4 is passed over and 5 and 6 take the empty ones.
    auto empty = std::ranges::find_if(SelectCharaList, [](auto& idol) { return idol.charId < 1; });
    if (empty == SelectCharaList.end()) break;
    if (info && slotOf(info->id) < 0) *empty = newcomer(info->id);
  }
  UpdateSelectCharaUpScore();
}

void MGDeckManager::SetResData(const platform::Shared<MinigameRestartResponse>& reply) {
  ResData = MGResData(reply);
  CharInfoList = MGCharaInfoList(reply ? reply->chara_info_list : MGCharaInfoList::Infos());
  // SetUpRestart doesn't set up the appeal panel, so the appeal goes straight to the play context.
  if (reply) MGContext::data().SetUseSpAppeal(reply->link_skill);
  SetInitSelectChara();
}

void MGDeckManager::SetInitSelectChara() {
  SelectCharaList.assign(UseCharacterNum, {});
  for (int slot = 0; slot < UseCharacterNum; ++slot) {
    MGUseCharaData& idol = SelectCharaList[slot];
    auto deck = slot < static_cast<int>(ResData.deck_data.size()) ? ResData.deck_data[slot] : nullptr;
    Skills set = deck ? deck->set_skill_data : Skills();
    for (int i = 0; i < MGCharaInfoList::PLACES; ++i) {
      // Every slot ends up with PLACES skills and no nulls, even an empty one. With SkillMax 2 and
      // three skills from the server, the third is replaced by an empty one.
      bool isSet = i < SkillMax && i < static_cast<int>(set.size()) && set[i];
      idol.setSkillList.push_back(isSet ? set[i]
                                        : Skill(std::make_shared<HttpRequest::Chara::SvCharaSkill>()));
    }
    if (!deck || deck->chara_id < 1) continue;
    idol.charId = deck->chara_id;
    idol.param = CharInfoList.GetParam(idol.charId);
    idol.mainBaseScore = CharInfoList.GetScore(idol.charId);
    idol.subBaseScore = CharInfoList.GetSubScore(idol.charId);
    idol.passion = CharInfoList.GetPassion(idol.charId);
    idol.condition = CharInfoList.GetCondition(idol.charId);
  }
  UpdateSelectCharaUpScore();
}

// Who is best at what her role asks for does even better.
void MGDeckManager::UpdateSelectCharaUpScore() {
  // The result is cut to a whole number: 101 raised by 1.5 becomes 151.
  auto up = [this](int score) { return static_cast<int>(static_cast<float>(score) * ResData.like_param_up); };
  for (int slot = 0; slot < static_cast<int>(SelectCharaList.size()); ++slot) {
    MGUseCharaData& idol = SelectCharaList[slot];
    if (idol.charId < 1) continue;
    int favoured = CastParamList[slot];
    // Starts from the base score each time, so calling this again doesn't raise a score twice.
    idol.mainUpScore = idol.mainBaseScore;
    for (std::size_t i = 0; i < idol.mainUpScore.size() && i < UseParamList.size(); ++i)
      if (UseParamList[i].id == favoured) idol.mainUpScore[i] = up(idol.mainBaseScore[i]);
    bool isSub = BaseData && BaseData->plus_param == favoured;
    idol.subUpScore = isSub ? up(idol.subBaseScore) : idol.subBaseScore;
  }
}

int MGDeckManager::GetMatchParam(int slot) const {
  auto idol = Context::data().basedata()->GetCharaBase(idolAt(slot));
  // Gives the parameter's id when her strength is the one the role asks for, and 0 when it isn't
  // or when there is no such idol.
  return idol && slot < MAX_SLOTS && idol->like_param == CastParamList[slot] ? idol->like_param : 0;
}

int MGDeckManager::slotOf(int idol) const {
  // An idol below 1 gives -1; otherwise asking for 0 would find an empty slot.
  for (int slot = 0; slot < static_cast<int>(SelectCharaList.size()); ++slot)
    if (idol > 0 && SelectCharaList[slot].charId == idol) return slot;
  return -1;
}

// ---------------------------------------------------------------- the screen

void MGDeckManager::SetUp() {
  auto& play = MGContext::data();
  play.IsEvent = ResData.rarity != 0;
  play.EventRarity = ResData.rarity;
  if (BaseData && CurrentGameType == Kind::Live)
    play.SetLiveTimingData(BaseData->program_param_list, BaseData->timing_sec_list);
  if (BaseData && CurrentGameType == Kind::Variety) play.SetVarietyParamData(BaseData->program_param_list);
  SetUpCharScoreData();
  // OnSetUp and SetUpRestart initialize the views after this, so by then both already know the
  // manager.
  frontView->DeckManager = this;
  middleView->DeckManager = this;
}

void MGDeckManager::SetUpCharScoreData() { CurrentCharScoreDataList.assign(UseCharacterNum, {}); }

void MGDeckManager::InitCharFrame() {
  // Records beyond the slots of this game lose their idol: with five records and three slots, the
  // last two are cleared.
  for (std::size_t i = UseCharacterNum; i < ResData.deck_data.size(); ++i)
    if (ResData.deck_data[i]) ResData.deck_data[i]->chara_id = 0;
  auto row = middleView->CharFrameList();
  row->OnInitialize(middleView);
  row->SetButtonAction({this, [this](int slot) { OnTapSlot(slot); }});
  row->SetSkillButtonAction({this, [this](int slot) { OnTapChange(slot); }});
  for (int slot = 0; slot < UseCharacterNum; ++slot) {
    row->OnSetParamIcon(slot, paramIcon(CastParamList[slot]));
    row->OnSetCastName(slot, castNames[slot]);
  }
  showSkills();
  // ModelLoad switches the used slots on again, so it has to come after this.
  row->OnUnActive_All();
}

void MGDeckManager::OnSetUp() {
  SetUp();
  frontView->OnInitialize();
  InitCharFrame();
  ModelLoad(onModelLoaded);
  auto check = frontView->ScoreCheck();
  check->SettingSpAppeal()->SetSpAppeal(true);
  check->SettingSpAppeal()->showCurrent();
  check->ParamInfo()->OnSetScoreGauge(ResData.mgPreScore);
  // From here on update may act; the panels it clicks on have been initialized above.
  isInitialized = true;
  frontView->OnFadeIn();
  middleView->OnInitialize();
  if (isAuto && isSkillAuto) frontView->SkillSelect()->SetRecommendSkill();
}

void MGDeckManager::SetUpRestart() {
  SetUp();
  frontView->SetUpRestart();
  middleView->CreateRepertoireInfo();
  auto row = middleView->CharFrameList();
  row->OnInitialize(middleView);
  // Runs when the models have loaded. The deck was settled before the restart, so they go to the
  // play context directly, without the request that ToItemSelectConnecting makes.
  auto handOver = [this] {
    MGContext::data().SDCharaData().SetSDCharData(mMGModelManager->all(UseCharacterNum));
  };
  ModelLoad({this, handOver});
}

// ---------------------------------------------------------------- the first idols

CharaModelData MGDeckManager::modelFor(int slot, int idol) const {
  auto own = CharaData::getByCharaId(idol);
  // 0 stands for no costume of her own; she then gets the default model of the slot.
  int costume = own ? own->costumeGroupId() : 0;
  CharaModelData model{.modelId = costume != 0 ? costume : mMGModelManager->defaultModel(slot),
                       .charId = idol,
                       .posId = slot,
                       .ctlName = mMGModelManager->controller(slot),
                       .parent = charPosAry[slot]};
  auto row = middleView->CharFrameList();
  // The slot is read from the model when it is ready, not fixed when the load is ordered.
  model.act = {row.get(),
               [row](const DeckLoadManager::Idol& ready) { row->showLoading(ready->mPosId, false); }};
  return model;
}

// Who was on the screen before this one only takes her place. Others than the deck's can't be meant for it.
bool MGDeckManager::takeWaitingIdols() {
  auto& waiting = MGContext::data().SDCharaData();
  // It is all or nothing. For a deck of 4, 0, 9 the idols 4 and 9 must both be waiting and fully
  // loaded, while the empty slot counts as settled. If 9 is still loading, the waiting idols are
  // disposed of and ModelLoad orders the whole deck anew. Nothing is moved until every slot has
  // been checked.
  bool isFull = IsAdv && !waiting.SDCharaDataAry.empty();
  std::map<int, DeckLoadManager::Idol> bySlot;
  for (int slot = 0; isFull && slot < UseCharacterNum; ++slot) {
    for (auto& idol : waiting.SDCharaDataAry)
      if (idol && idol->IsLoadEnd && idol->mCharId == idolAt(slot)) bySlot[slot] = idol;
    isFull = idolAt(slot) == 0 || bySlot.contains(slot);
  }
  if (isFull)
    for (auto& [slot, idol] : bySlot) {
      idol->node().setParent(charPosAry[slot], false);
      idol->node().setLocalPosition(platform::Vec3(0));
      idol->node().setLocalScale(platform::Vec3(1));
      idol->node().setActive(true);
      idol->mPosId = slot;
      // The controller is loaded before the trigger is set, so that "onSet" is meant for the
      // deck's controller and not for the one she came with.
      idol->LoadController(mMGModelManager->controller(slot));
      SetTriggerX(idol->mAnimator, "onSet");
      mMGModelManager->SetSDModelData(slot, idol);
    }
  else
    waiting.Dispose();
  return isFull;
}

void MGDeckManager::ModelLoad(Callback<> loaded) {
  auto row = middleView->CharFrameList();
  mMGModelManager->onBuild = {row.get(), [row](int slot) { row->showLoading(slot, true); }};
  mMGModelManager->onReady = {row.get(), [row](int slot) { row->showLoading(slot, false); }};
  bool isHere = takeWaitingIdols();
  std::vector<CharaModelData> models;
  for (int slot = 0; slot < UseCharacterNum; ++slot) {
    int idol = idolAt(slot);
    row->SetActive(slot, true);
    row->OnSwitchShift(slot, idol < 1);
    // The slot has been switched on and shifted by now, which idols taken over from the last
    // screen need as well; only the loading is left out.
    if (idol < 1 || isHere) continue;
    auto model = modelFor(slot, idol);
    // Replaces the action from modelFor, which would end the loading sign but not set the trigger.
    model.act = {row.get(), [row, slot](const DeckLoadManager::Idol& ready) {
                   SetTriggerX(ready->mAnimator, "onSet");
                   row->showLoading(slot, false);
                 }};
    row->showLoading(slot, true);
    models.push_back(std::move(model));
  }
  // Called even with an empty list, because this is the only place where loaded is passed on.
  mMGModelManager->GroupLoadData(models, std::move(loaded));
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck
