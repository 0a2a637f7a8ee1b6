#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/api/records/chara.h"
#include "game/api/records/chara_master.h"
#include "platform/values/ordered_map.h"

// An idol of the player: what the server says, joined with the master data.
class CharaData {
 public:
  using SvChara = HttpRequest::Chara::SvChara;
  using Ref = std::shared_ptr<CharaData>;
  using List = std::vector<Ref>;

  platform::Shared<SvChara> data;
  platform::Shared<const HttpRequest::Chara::SvCharaBase> base_data;
  platform::Shared<const HttpRequest::Chara::SvCharaUnitBase> unit;  // may be missing
  platform::OrderedMap<int, platform::Shared<HttpRequest::Chara::SvCharaParam>>
      param;  // by its number, 1 to 6

  // ---- the player's idols

  static Ref update(const platform::Shared<SvChara>& chara);
  static List update(const HttpRequest::Records<SvChara>& charas);
  static void update(const HttpRequest::Records<HttpRequest::Chara::SvCharaParamMaxLvUp>& ups);
  // Growth in a chapter. None for an idol that the player doesn't have.
  static Ref update(const platform::Shared<HttpRequest::Chara::SvCharaUp>& up);
  static List update(const HttpRequest::Records<HttpRequest::Chara::SvCharaUp>& ups);
  // A new costume. None when she has it already.
  static Ref update(const platform::Shared<HttpRequest::Chara::SvCostumeGet>& costume);
  static List update(const HttpRequest::Records<HttpRequest::Chara::SvCostumeGet>& costumes);
  static List getList();
  static Ref getByCharaId(std::int64_t charaId);
  static void DataClear();

  // Without adding it.
  static Ref create(const platform::Shared<SvChara>& chara);

  // ---- her pictures by costume and face; empty when there is none

  std::string imageS(int costume = 0, int face = 0) const;
  std::string imageM(int costume = 0, int face = 0) const;
  std::string imageL(int costume = 0, int face = 0) const;
  std::string imageSDM(int costume = 0, int face = 0) const;
  std::string imageSDL(int costume = 0, int face = 0) const;
  // The models of the costume that she wears; 0 when she wears none.
  int costumeGroupId() const;
};
