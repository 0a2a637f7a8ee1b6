/*
 * Gathers the client's master tables in one record, so that a single JSON document can bring any
 * number of them. Each table is a list of row records whose types come from the included headers,
 * and the member's name is its key in the document. Code that applies a document has to ask
 * isNull() before it looks at the size, because a missing table and an empty one have opposite
 * effects.
 */
#pragma once

#include "game/api/records/chapter.h"
#include "game/api/records/chara_master.h"
#include "game/api/records/minigame_master.h"
#include "game/api/records/player_master.h"
#include "game/api/records/story_master.h"

namespace QRVFW::Common::Json {
// A forward declaration is enough, as recordTable only returns a reference; files that include
// this header are spared framework/json/record.h.
class Members;
}

namespace HttpRequest::BaseData {

// A document of master data. A table that it doesn't name is null and changes nothing; an empty one empties
// the client's.
struct SvBaseData {
  // Upper and lower case count in these names: a document with "item" leaves Item null. A new
  // table needs both a member below and its name in this list.
  FIELDS(Card, CardLv, Character, CharacterLv, Unit, CharacterSkill, CharacterSkillPack, School,
         CharacterStyle, CharacterCostume, Item, ItemMgmBoost, LinkSkill, CharacterGroup, ModelController,
         Minigame, MinigameType, MinigameStage, MinigameDirector, MinigameModel, RankingIcon, NpcUnit, Icon,
         Recipe, Rarity, LessonType, Message, Voice, Story, StoryCategory, Chapter, Url, CharacterParamPair,
         TutorialFormat, ChapterBlockEffView, ChapterBoostType, EventAbility, LoadingMessage, UserLv)
  Records<HttpRequest::Card::SvCardBase> Card;
  // Card, Item, Minigame and Story are namespaces as well as members of this struct. The full
  // HttpRequest:: path keeps their row types from depending on a name that the struct declares
  // anew.
  Records<HttpRequest::Card::SvCardLvBase> CardLv;
  Records<Chara::SvCharaBase> Character;
  Records<Chara::SvCharaLvBase> CharacterLv;
  Records<Chara::SvCharaUnitBase> Unit;
  Records<Chara::SvCharaSkillBase> CharacterSkill;
  Records<Chara::SvCharaSkillPackBase> CharacterSkillPack;
  Records<Chara::SvCharaSchoolBase> School;
  Records<Chara::SvCharaStyleBase> CharacterStyle;
  Records<Chara::SvCharaCostumeBase> CharacterCostume;
  Records<HttpRequest::Item::SvItemBase> Item;
  Records<HttpRequest::Item::SvItemMgmBoostBase> ItemMgmBoost;
  Records<Chara::SvLinkSkillBase> LinkSkill;
  Records<Chara::SvCharaGroupBase> CharacterGroup;
  Records<Chara::SvModelControllerBase> ModelController;
  Records<HttpRequest::Minigame::SvMinigameBase> Minigame;
  Records<HttpRequest::Minigame::SvMinigameTypeBase> MinigameType;
  Records<HttpRequest::Minigame::SvMinigameStageBase> MinigameStage;
  Records<HttpRequest::Minigame::SvMinigameDirectorBase> MinigameDirector;
  Records<HttpRequest::Minigame::SvMinigameModelBase> MinigameModel;
  Records<HttpRequest::Minigame::SvRankingIconBase> RankingIcon;
  Records<Rank::SvNpcUnitBase> NpcUnit;
  Records<Util::SvIconBase> Icon;
  Records<Util::SvRecipeBase> Recipe;
  Records<Util::SvRarityBase> Rarity;
  Records<Adv::SvAdvLessonTypeBase> LessonType;
  // Keyed by text, whereas Url below is keyed by number; the two can't share lookup code without
  // regard to the key's type.
  Records<Util::SvKV_StrStr> Message;
  Records<Util::SvVoiceBase> Voice;
  Records<HttpRequest::Story::SvStoryBase> Story;
  Records<HttpRequest::Story::SvStoryCategoryBase> StoryCategory;
  // A row can itself be null and still take up an index, so check it before use; reading through a
  // null row throws platform::NullReference.
  Records<Adv::SvAdvChapterBase> Chapter;
  Records<Util::SvKV_IntStr> Url;
  Records<Chara::SvCharaParamPairBase> CharacterParamPair;
  Records<Tutorial::SvTutorialBase> TutorialFormat;
  Records<Adv::SvAdvBlockEffViewBase> ChapterBlockEffView;
  Records<Adv::SvAdvBoostTypeBase> ChapterBoostType;
  Records<Event::SvEventAbilityBase> EventAbility;
  Records<Util::SvLoadingMessageBase> LoadingMessage;
  Records<User::SvUserLvBase> UserLv;

  // Describes the members for the JSON code. The caller gets a reference and doesn't own the
  // table.
  static const QRVFW::Common::Json::Members& recordTable();
};

}  // namespace HttpRequest::BaseData
