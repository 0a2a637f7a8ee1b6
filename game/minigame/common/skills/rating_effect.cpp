/*
 * Keeps two static lists of word prefabs and copies the entry whose index is the value of an enum.
 * MGResultEffect puts the rating's word at the wanted place; if a skill took part, the
 * MGSkillEffect component on that word adds a second word under mEffectNull. Initialize has to
 * fill the lists before ShowEffetc can show a word, and Dispose empties both.
 */
#include "game/minigame/common/skills/rating_effect.h"

#include "platform/core/rect.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGSkillEffect)

namespace Vexa::Scenes::MiniGame::Common {

namespace {

using Node = platform::Ref<platform::Node>;

std::vector<Node> read(std::initializer_list<const char*> names) {
  std::vector<Node> templates;
  for (auto* name : names)
    templates.push_back(platform::Templates::get(std::string("Prefabs/UI/MG/") + name));
  return templates;
}

// An index outside the list, or an empty entry, gives an empty Node: EffectType::Max is 4, one
// past the four skill words.
Node copyOf(const std::vector<Node>& templates, int index, const Node& parent) {
  bool known = index >= 0 && index < static_cast<int>(templates.size()) && templates[index];
  return known ? platform::Node::copy(templates[index], parent) : Node();
}

}  // namespace

void MGSkillEffect::Initialize() {
  Initialize(read({"ui_SkillText_passion", "ui_SkillText_AC", "ui_SkillText_live", "ui_SkillText_act"}));
}

void MGSkillEffect::SetEffect(EffectType type) { copyOf(templates, static_cast<int>(type), mEffectNull); }

void MGResultEffect::Initialize() {
  templates =
      read({"MG_result_excellent", "MG_result_good", "MG_result_OK", "MG_result_bad", "MG_result_miss"});
  MGSkillEffect::Initialize();
}

void MGResultEffect::Dispose() {
  templates.clear();
  MGSkillEffect::Dispose();
}

Node MGResultEffect::ShowEffetc(EffectType type, const Node& parent, const Node& pos, bool skill,
                                MGSkillEffect::EffectType efftype) {
  auto word = copyOf(templates, static_cast<int>(type), parent);
  if (!word) return {};
  word->setPosition(pos->position());
  // At the edge of the screen it has to be read, too.
  if (float room = (parent->rect()->width() - word->rect()->width()) / 2; room > 0) {
    platform::Vec3 place = word->localPosition();
    // With a parent 1000 wide and a word 200 wide, room is 400, so an x of 450 becomes 400.
    word->setLocalPosition({std::clamp(place.x, -room, room), place.y, place.z});
  }
  word->setRotation({1, 0, 0, 0});
  word->setLocalScale(platform::Vec3(1));
  auto effect = word->component<MGSkillEffect>();
  if (skill && effect) effect->SetEffect(efftype);
  return word;
}

}  // namespace Vexa::Scenes::MiniGame::Common
