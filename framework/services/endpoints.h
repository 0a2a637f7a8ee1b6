/*
 * Pairs each request with the reply it expects and the server path it goes to. A manager builds a
 * request with Create and gets the reply as a plain Http::Response, which it casts to the type
 * paired here. FIELDS lists the members that belong to the message.
 */
#pragma once

#include "framework/http/endpoint.h"

// What the reward services ask of the server.

namespace QRVFW::HttpRequest::Yelk {

struct RegistYelkIdResponse : Http::Reply<RegistYelkIdResponse> {
  // No fields of its own: the result code is all that matters.
  FIELDS()
};
struct RegistYelkIdRequest : Http::Endpoint<RegistYelkIdRequest, RegistYelkIdResponse> {
  static constexpr Http::EndpointInfo kInfo{"RegistYelkId.do"};
  FIELDS(yelk_id)
  std::string yelk_id;
};

}  // namespace QRVFW::HttpRequest::Yelk

namespace QRVFW::HttpRequest::Kelvo {

struct KelvoInviteResponse : Http::Reply<KelvoInviteResponse> {
  // Handed to the game as it is by the Kelvo manager's RequestInviteUrl.
  FIELDS(invite_url)
  std::string invite_url;
};
struct KelvoInviteRequest : Http::Endpoint<KelvoInviteRequest, KelvoInviteResponse> {
  // Needs no fields, so Create() is called without values.
  static constexpr Http::EndpointInfo kInfo{"kelvo/KelvoInvite.do"};
};

struct KelvoRewardResponse : Http::Reply<KelvoRewardResponse> {
  FIELDS(reward_id, info_msg)
  int reward_id = 0;
  std::string info_msg;
};
struct KelvoRewardRequest : Http::Endpoint<KelvoRewardRequest, KelvoRewardResponse> {
  static constexpr Http::EndpointInfo kInfo{"kelvo/KelvoReward.do"};
  // Create takes its values in this order: the link, the platform's number, the ad kit's id.
  FIELDS(url_scheme, platform, yelk_id)
  std::string url_scheme;
  int platform = 0;
  std::string yelk_id;
};

}  // namespace QRVFW::HttpRequest::Kelvo

// A second reward service, of the same shape.
namespace QRVFW::HttpRequest::Frembor {

struct FremborRewardResponse : Http::Reply<FremborRewardResponse> {
  FIELDS(reward_id, info_msg, already_acquired)
  int reward_id = 0;
  std::string info_msg;
  // The one field that the Kelvo reply doesn't have.
  bool already_acquired = false;
};
struct FremborRewardRequest : Http::Endpoint<FremborRewardRequest, FremborRewardResponse> {
  static constexpr Http::EndpointInfo kInfo{"frembor/FremborReward.do"};
  FIELDS(url_scheme, platform, yelk_id)
  std::string url_scheme;
  int platform = 0;
  std::string yelk_id;
};

}  // namespace QRVFW::HttpRequest::Frembor
