/*
 * Keeps the player's AUTO switches. kSwitches gives each its default and its text, the constructor
 * lays the stored values over the defaults, and SaveLocal writes the whole map back.
 */
#include "game/data/auto_play.h"

#include "platform/files/save_data.h"

namespace Vexa::Scenes::Training {

namespace {

using Type = ADVAutoPlayManager::AutoPlayType;

struct Switch {
  Type type;
  bool on;  // for a new player
  const char* text;
};
constexpr Switch kSwitches[] = {
    {Type::AUTO_SKIP_DRAMA, true, "ストーリーを「早送り」で開始する"},
    {Type::AUTO_MG, true, "アイドル活動を「AUTO」で開始する"},
    {Type::SKIP_BLOCK, false, "既読かつ会話分岐がない日常はスキップ"},
    {Type::SKIP_MEMBER_PRODUCE, false, "メンバープロデュース"},
    {Type::AUTO_CHOICE_TEXT, true, "シナリオ中選択肢"},
    {Type::SKIP_LESSON, true, "レッスンするメンバー（会話分岐がある場合を除く）"},
    {Type::AUTO_MG_SKILL, true, "アイドル活動のアイドルスキル"},
    {Type::AUTO_MG_SP0, false, "アイドル活動のSP消費"},
    {Type::AUTO_ROUTE, true, "ルート分岐"},
    {Type::SKIP_DAILY, true, "日常をスキップ"},
    {Type::SKIP_UNREAD_DAILY, true, "未読の日常もスキップ"},
};

}  // namespace

ADVAutoPlayManager& ADVAutoPlayManager::Instance() {
  if (!instance) instance.reset(new ADVAutoPlayManager);
  return *instance;
}

ADVAutoPlayManager::ADVAutoPlayManager() {
  for (auto& [type, on, text] : kSwitches) autoPlayStatusMap[type] = on;
  // What was stored before a switch existed doesn't hold it.
  using Stored = decltype(autoPlayStatusMap);
  // If only AUTO_ROUTE is stored, as false, it ends up false while AUTO_MG keeps its default true.
  for (auto& [type, on] : platform::SaveData::load<Stored>(AUTOSETTING_IDENTIFIER).value_or(Stored()))
    autoPlayStatusMap[type] = on;
  // This must follow the loading, or a stored true would bring the switch back. Without an entry
  // getAutoPlayTypeStatus answers false.
  autoPlayStatusMap.erase(Type::SKIP_BLOCK);
}

bool ADVAutoPlayManager::getAutoPlayTypeStatus(AutoPlayType type) const {
  auto found = autoPlayStatusMap.find(type);
  return found != autoPlayStatusMap.end() && found->second;
}

void ADVAutoPlayManager::SaveLocal() const {
  // Untouched switches are written too, so a default changed in kSwitches doesn't reach a player
  // who has saved.
  platform::SaveData::save(AUTOSETTING_IDENTIFIER, autoPlayStatusMap);
}

std::string ADVAutoPlayManager::GetAutoDetailText(AutoPlayType type) {
  for (auto& entry : kSwitches)
    if (entry.type == type) return entry.text;
  return {};
}

}  // namespace Vexa::Scenes::Training
