// The game's questions, and paying with money or stamina. Who can't pay is led to where he can.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/director.h"
#include "game/core/itemid.h"
#include "game/ui/depths.h"
#include "game/ui/dialogsurelayer.h"

namespace game::UIUtil {

using Call = std::function<void()>;

// Opens a question on the parent, or on the running scene.
DialogSureLayer& ask(DialogSureLayer::Settings settings, engine::Node* parent = nullptr,
                     int z = depth::kPrompt);

DialogSureLayer& promptUnlockXQ(engine::Node& parent, int64_t cost, const ItemId& id, int index,
                                Call sureFunc);
DialogSureLayer& promptBuyCompetitionCount(engine::Node& parent, Call sureFunc);
DialogSureLayer& promptSureXQ(engine::Node& parent, Call sureFunc, Call noFunc = nullptr);
DialogSureLayer& promptJieSuo(engine::Node& parent, int64_t cost, Call surefunc);
DialogSureLayer& promptLogin(engine::Node& parent, Call callback);
DialogSureLayer& promptEnterInstanceZones(engine::Node& parent, Call sureFunc, std::string_view content = "");
DialogSureLayer& promptBuyDigHoleMaterial(engine::Node& parent, const ItemId& costtype, int64_t costnum,
                                          int64_t count, const ItemId& id, Call sureFunc);
DialogSureLayer& promptTempCharge(engine::Node& parent, const ItemId& costtype, int64_t costnum,
                                  Call sureFunc);
void askCharge(const ItemId& currency, Call callback = nullptr);  // then opens the shop
void askCharge2(Call callback);
void showFoodCharge();                  // who opens it has stopped the enemies; they go on when it is settled
void promptExit(engine::Scene& scene);  // above all else, once at a time; saves before the game ends
void promptBuyTire();                   // stamina

// True when it was paid; then onPaid has run already.
bool consumeGameCurrency(const ItemId& id, int64_t amount, Call onPaid = nullptr,
                         std::string_view from = "unkown");
bool consumeVit(const ItemId& battleId, std::string_view source = "unkown");
// What going into a fight has cost; without enough stamina, where there is more of it. Answers whether it was
// paid.
bool tellEntry(const Transaction::Outcome& paid, const ItemId& battleId, std::string_view source);

// The shop's pages where money can be had.
enum ShopPage { kMoneyPage = 2, kCopperPage = 3 };
ShopPage shopPageOf(const ItemId& currency);
void openShop(int page);  // enemies wait until it closes

void askUpgradePackage(Call onUpgraded = nullptr);  // the offer that slides in when the bag is full
void withdrawUpgradePackage();                      // before what covers the field asks for quick taps
void askUpgradePackage1(std::string_view text = "", Call onUpgraded = nullptr);

}  // namespace game::UIUtil
