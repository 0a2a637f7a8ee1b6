/*
 * Fills a window, laid over a running mini-game, with what the game has recorded about its idols
 * and skills. Create hangs the window on the game, a switch opens its panel and toggles choose
 * among the pages. The parameter page is written once from DebugCharaDataList, while the skill
 * page is emptied and listed anew when a tab is turned on. Both pages read from
 * MGGameMain::sMGGameMain and check at their start that a game exists.
 */
#include "game/debug/minigame/debug_window.h"

#include "framework/ui/manager.h"
#include "game/data/adv_text_util.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "platform/text/utf16.h"

KNOWN(Vexa::Scenes::MiniGame::MGDebug::MGDebugWindow)
KNOWN(Vexa::Scenes::MiniGame::MGDebug::MGDebugParameter)
KNOWN(Vexa::Scenes::MiniGame::MGDebug::MGDebugActiveSkill)
KNOWN(Vexa::Scenes::MiniGame::MGDebug::Param::Chara::View)
KNOWN(Vexa::Scenes::MiniGame::MGDebug::Skill::View)

namespace Vexa::Scenes::MiniGame::MGDebug {

using Common::MGGameMain;
using platform::format;
using QRVFW::uGUI::Layer;
using QRVFW::uGUI::Manager;

namespace {

std::string idolName(int id) {
  auto idol = Context::data().basedata()->GetCharaBase(id);
  return idol ? idol->name : "";
}

}  // namespace

// ---------------------------------------------------------------- the window

void MGDebugWindow::Create() {
  auto game = MGGameMain::sMGGameMain;
  if (game && !game->DebugWindow)
    game->DebugWindow =
        Manager::Create(MGGameMain::DebugPath, {.group = MGGameMain::GroupName, .layer = Layer::Debug});
}

void MGDebugWindow::start() {
  rootObj->setActive(false);
  windowSwitch->onValueChanged().add({this, [this](bool on) {
                                        btnText->setText(on ? "Close" : "Debug");
                                        rootObj->setActive(on);
                                      }});
  for (std::size_t i = 0; i < paramToggleAry.size(); ++i)
    paramToggleAry[i]->onValueChanged().add({this, [this, i](bool) { OnToggleAction(static_cast<int>(i)); }});
}

void MGDebugWindow::OnToggleAction(int page) {
  for (std::size_t i = 0; i < dataPageAry.size(); ++i) dataPageAry[i]->setActive(static_cast<int>(i) == page);
}

// ---------------------------------------------------------------- how the idols began

void MGDebugParameter::SetUpAllParam() {
  // Content that already has children counts as written, so a call after start() adds no second
  // set; as long as the game has recorded no idols, a later call can still fill the page.
  if (!MGGameMain::sMGGameMain || !content->children().empty()) return;
  for (auto& idol : MGGameMain::sMGGameMain->DebugCharaDataList)
    Manager::Create<Param::Chara::View>(cell, {.root = content, .layer = Layer::Debug})->SetData(idol);
}

namespace Param::Chara {

std::string View::PaddingSet(std::string text) {
  constexpr std::size_t kColumn = 9;
  // Counts UTF-16 units, not bytes: "初期調子" has 4 and gets 5 wide blanks, "初期パッション" has 7 and gets
  // 2. Texts of nine or more pass unchanged.
  for (std::size_t length = platform::utf16Length(text); length < kColumn; ++length) text += "　";
  return text;
}

void View::write(eText row, const std::string& name, const std::string& value) {
  // The row's number is its index in textAry, so the texts must be wired in the order of eText.
  textAry[row]->setText(format("　{0}：{1}", PaddingSet(name), value));
}

void View::SetData(const Common::DebugCharacterData& data) {
  constexpr const char* conditionName[] = {"最低", "悪い", "普通", "良い", "最高"};
  textAry[Name]->setText(format("【{0}】", idolName(data.charaData_.charId)));
  // Conditions run from 0 to 4, so 4 reads 最高; a number outside leaves the value blank instead of
  // reading past the array.
  bool isKnown = data.firstCondition >= 0 && data.firstCondition < static_cast<int>(std::size(conditionName));
  write(FirstCondition, "初期調子", isKnown ? conditionName[data.firstCondition] : "");
  write(FirstPassion, "初期パッション", std::to_string(data.firstPassion));
  auto game = MGGameMain::sMGGameMain;
  // The game is not checked here: SetUpAllParam has done so before it creates the view.
  auto used = game->GetUseParam();
  for (int i = 0; i < 3; ++i)
    write(static_cast<eText>(ParamMain_1 + i), IdolParameters::name(used[i]),
          std::to_string(data.paramMainAry[i]));
  write(ParamSub,
        format("サブ（{0}）", IdolParameters::name(game->mBaseData ? game->mBaseData->plus_param : 0)),
        std::to_string(data.charaData_.subBaseScore));
}

}  // namespace Param::Chara

// ---------------------------------------------------------------- skills

void MGDebugActiveSkill::start() {
  // SetUpSetSkill and SetUpActivate use the game unchecked, so without one the tabs get no
  // handlers.
  if (!MGGameMain::sMGGameMain) return;
  for (std::size_t i = 0; i < tabAry.size(); ++i)
    tabAry[i]->onValueChanged().add({this, [this, i](bool on) {
                                       // Turning a tab off is a change as well, and must not list
                                       // its skills again.
                                       if (!on) return;
                                       ClearContent();
                                       i == 0 ? SetUpSetSkill() : SetUpActivate();
                                     }});
  if (!tabAry.empty()) tabAry.front()->setOn(true);
}

void MGDebugActiveSkill::SetUpSetSkill() { list(MGGameMain::sMGGameMain->SetSkillList); }
void MGDebugActiveSkill::SetUpActivate() { list(MGGameMain::sMGGameMain->ActivateSkillList); }

void MGDebugActiveSkill::list(const MGGameMain::Skills& skills) {
  // A skill without base data is left out, since SetData dereferences it.
  for (auto& skill : skills)
    if (skill->mBaseData)
      Manager::Create<Skill::View>(cell, {.root = content, .layer = Layer::Debug})->SetData(*skill);
}

void MGDebugActiveSkill::ClearContent() {
  // Walks over a copy, as removing a node alters the list of children being read.
  for (platform::Node* shown : std::vector(content->children())) shown->remove();
}

namespace Skill {

void View::SetData(const Common::MGSkillData& skill) {
  auto& base = *skill.mBaseData;
  id->setText("ID：" + std::to_string(base.id));
  charaName->setText("保持者：" + idolName(skill.mCharaId));
  fireTarget->setText("発動対象：" + std::to_string(base.fire_target));
  fireRate->setText("発動率：" + std::to_string(base.fire_rate) + "%");
  name->setText("スキル名：" + base.name);
  effect->setText("効果：" + AdvTextUtil::ReplaceLineBreak(base.text) +
                  "\nーーーーーーーーーーーーーーーーーーーーーーーーーーーーー");
}

}  // namespace Skill

}  // namespace Vexa::Scenes::MiniGame::MGDebug
