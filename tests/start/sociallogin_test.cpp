/*
 * Checks that a channel's login key and the device id stay the same after the store is reloaded,
 * which is how a returning player finds his account.
 */
#include "game/start/sociallogin.h"

#include "engine/system/store.h"
#include "game/core/identity.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {

using SocialLogin = UiTest;

TEST_F(SocialLogin, TheSameDeviceIsTheSameAccount) {
  const auto login = [&](std::string_view channel) {
    std::string account;
    // The callback writes to a local variable, so run() has to deliver the answer before the
    // function returns.
    getChannelLoginKey(channel, [&](const std::string& id) { account = id; });
    EXPECT_EQ(account, "");  // never inside the asking call
    run(0.1);
    return account;
  };
  const std::string device = Util::getDeviceId(), byDevice = login("xiaomi"), byChannel = login("htc");
  EXPECT_EQ(device.size(), 32u);
  EXPECT_EQ(byDevice.size(), 6u + 16u);
  EXPECT_TRUE(byDevice.starts_with("xiaomi"));
  EXPECT_TRUE(byChannel.starts_with("CHANNEL"));
  engine::store().reload();  // the game was closed
  EXPECT_EQ(Util::getDeviceId(), device);
  EXPECT_EQ(login("xiaomi"), byDevice);
  EXPECT_EQ(login("htc"), byChannel);
}

}  // namespace
}  // namespace game
