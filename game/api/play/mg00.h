/*
 * Describes one request and its reply: the request carries flat numbers and lists of numbers,
 * while the reply nests records for the map, the characters with their skills, and the items. The
 * names in FIELDS are also the keys of the query, so changing the spelling of one changes what is
 * sent.
 */
#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/util.h"

// An early form of the live show's start. No screen sends it.

namespace HttpRequest::MG00 {

struct SvMG00Map {
  FIELDS(BGModelID, AudienceID)
  int BGModelID = 0, AudienceID = 0;
};
struct SvMG00SkillData {
  FIELDS(ID, Level)
  int ID = 0, Level = 0;
};
struct SvMG00ItemData {
  FIELDS(ID)
  int ID = 0;
};
struct SvMG00Charctar {
  FIELDS(ID, ParamA, ParamB, ParamC, BodyID, FaceID, HairID, SkillData)
  int ID = 0;
  float ParamA = 0, ParamB = 0, ParamC = 0;
  int BodyID = 0, FaceID = 0, HairID = 0;
  Records<SvMG00SkillData> SkillData;
};
struct SvMG00GameData {
  FIELDS(MusicID, MusicCTR, MapData, Charcter, LinkSkillData, Item)
  int MusicID = 0, MusicCTR = 0;
  Shared<SvMG00Map> MapData;
  Records<SvMG00Charctar> Charcter;
  Shared<SvMG00SkillData> LinkSkillData;
  Records<SvMG00ItemData> Item;
};

// Declares no fields of its own: they come from SvMG00GameData, so a member added there becomes
// part of this reply.
struct TestAResponse : Reply<TestAResponse>, SvMG00GameData {};
struct TestARequest : Endpoint<TestARequest, TestAResponse> {
  static constexpr EndpointInfo kInfo{"TestA.do"};
  FIELDS(EventID, MusicID, CharcterID, BodyID, FaceID, HairID, SkillID, ItemID, LinkSlill, Audience, MapSize,
         BuildingType)
  int EventID = 0, MusicID = 0;
  Array<int> CharcterID, BodyID, FaceID, HairID, SkillID, ItemID;
  int LinkSlill = 0, Audience = 0, MapSize = 0, BuildingType = 0;
};

}  // namespace HttpRequest::MG00
