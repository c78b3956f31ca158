// The screens of buying and of the day, by name: shop, sign-in, tasks, letters, draws and gifts.
#pragma once

namespace game {

void addShopScreens();  // once, at start

}  // namespace game
