/*
 * Pairs each request for the present box with its reply type through the Endpoint base and gives
 * its server path in kInfo. The list and the log answer with present records, the two receiving
 * requests with a reward pack.
 */
#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/player.h"

// The present box.

namespace HttpRequest::Present {

struct PresentListResponse : Reply<PresentListResponse> {
  FIELDS(list, count)
  Records<Util::SvPresent> list;
  int count = 0;
};
struct PresentListRequest : Endpoint<PresentListRequest, PresentListResponse> {
  static constexpr EndpointInfo kInfo{"PresentList.do"};
};

// What was received; pages count from 1.
struct PresentLogResponse : Reply<PresentLogResponse> {
  FIELDS(list, max_page)
  Records<Util::SvPresent> list;
  int max_page = 0;
};
struct PresentLogRequest : Endpoint<PresentLogRequest, PresentLogResponse> {
  static constexpr EndpointInfo kInfo{"PresentLog.do"};
  // The default 0 lies outside the page count, so set a page before sending.
  FIELDS(page)
  int page = 0;
};

struct PresentRecvResponse : Reply<PresentRecvResponse> {
  FIELDS(reward)
  Shared<Util::SvRewardPack> reward;
};
struct PresentRecvRequest : Endpoint<PresentRecvRequest, PresentRecvResponse> {
  static constexpr EndpointInfo kInfo{"PresentRecv.do"};
  // An array, so one request can name several presents by their 64-bit ids.
  FIELDS(present_id)
  Array<std::int64_t> present_id;
};

struct PresentRecvAllResponse : Reply<PresentRecvAllResponse> {
  FIELDS(reward)
  Shared<Util::SvRewardPack> reward;
};
// Takes no ids, unlike PresentRecvRequest, so the caller can't narrow down what is received.
struct PresentRecvAllRequest : Endpoint<PresentRecvAllRequest, PresentRecvAllResponse> {
  static constexpr EndpointInfo kInfo{"PresentRecvAll.do"};
};

}  // namespace HttpRequest::Present
