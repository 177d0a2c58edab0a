/*
 * Binds the fields of the player's profile to the keys of the server's data, and builds the test
 * tag for reports. isTutorialRunning and currentTutorialId are not described, so they stay local
 * to the game.
 */
#include "server/profile/UserModel.h"

namespace Velmora::Server {

void UserModel::SocialNetworkData::Describe(Fields& fields)
{
    fields("id", id)("social_network", social_network)("real_name", real_name)("email", email);
    fields("extra", extra);
}

void UserModel::Describe(Fields& fields)
{
    fields("funnel", funnel)("id_user", id_user);
    fields("clanId", clanId)("clanName", clanName).Replaced("clanVisuals", clanVisuals);
    fields("clanLeaveDate", clanLeaveDate)("clanExpelDate", clanExpelDate);
    fields("nick", nick)("device", device)("data", data);
    fields("last_attack_recieved", last_attack_recieved)("shield_until", shield_until);
    fields("resources", resources)("last_change", last_change);
    fields("elo", elo)("social_network_data", social_network_data);
    fields("isfirstSessionOfDay", isfirstSessionOfDay)("first_session", first_session);
    fields("arena_rank", arena_rank)("data_save_time", data_save_time);
    // Several keys from here on differ from their members' names, so neither can be derived from
    // the other: af_adset_id fills AfAdsetId, but af_adset fills AdSet.
    fields.KeptOnNull("test_ab_current", test_ab_current);
    fields.KeptOnNull("test_ab_current_variant", test_ab_current_variant);
    fields.KeptOnNull("test_ab_data_variant", test_ab_data_variant);
    fields.KeptOnNull("af_adset_id", AfAdsetId);
    fields.KeptOnNull("is_retargeting", IsRetargeting);
    fields.KeptOnNull("appsflyer_id", ServerAppsflyerId);
    fields.KeptOnNull("media_source", MediaSource);
    fields.KeptOnNull("campaign", Campaign);
    fields.KeptOnNull("af_adset", AdSet);
    fields.KeptOnNull("af_channel", AfChannel);
    fields.KeptOnNull("af_ad_type", AfAdType);
    fields.KeptOnNull("advertising_id", AdvertisingId);
}

std::string UserModel::player_tag_1() const
{
    // Both parts are needed: test "shop" with variant "b" gives "shop/b", while either one alone
    // gives "default". test_ab_data_variant plays no part.
    const bool isInTest = !test_ab_current.empty() && !test_ab_current_variant.empty();
    return isInTest ? test_ab_current + '/' + test_ab_current_variant : "default";
}

} // namespace Velmora::Server
