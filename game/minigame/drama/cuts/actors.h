#pragma once

// Nothing in the game leads here so far.

#include <array>
#include <map>
#include <memory>
#include <string>

#include "platform/core/node.h"

// Who plays which role of a film. Idols and roles have the letters "A" to "E".
struct VexaActor {
  VexaActor(std::string base, platform::Ref<platform::Node> object)
      : m_baseId(std::move(base)), m_go(std::move(object)) {}
  std::string m_baseId;  // who she is
  std::string m_destId;  // whom she plays
  platform::Ref<platform::Node> m_go;
};

// Roles are told by the first letter of what is asked for. Nobody plays a role that hasn't been given away.
class VexaActorManager {
 public:
  using Actor = std::shared_ptr<VexaActor>;

  void SetActor(const std::string& role, const Actor& actor) {
    actor->m_destId = role;
    m_map[actor->m_baseId] = actor;
    if (role.size() == 1 && slotOf(role) >= 0) m_actors[slotOf(role)] = actor;
  }
  platform::Ref<platform::Node> GetActorGo(int slot) const {
    return isSlot(slot) && m_actors[slot] ? m_actors[slot]->m_go : nullptr;
  }
  Actor GetActor(const std::string& role) const {
    return slotOf(role) >= 0 ? m_actors[slotOf(role)] : nullptr;
  }
  // 0 to 4 for the idol who plays that role; -1 for nobody.
  int GetActorOriginalIndex(const std::string& role) const {
    Actor actor = GetActor(role);
    return actor ? slotOf(actor->m_baseId) : -1;
  }
  Actor GetOriginalActor(const std::string& base) const {
    auto found = m_map.find(base);
    return found != m_map.end() ? found->second : nullptr;
  }

 private:
  static bool isSlot(int slot) { return slot >= 0 && slot < 5; }
  static int slotOf(const std::string& id) { return !id.empty() && isSlot(id[0] - 'A') ? id[0] - 'A' : -1; }

  std::array<Actor, 5> m_actors;       // by role
  std::map<std::string, Actor> m_map;  // by who they are
};
