// What the mall's goods hold and cost, how often each was bought, and which shops have something new.
#pragma once
#include "game/player/store.h"

namespace game {
struct Goods;
}

namespace game::GameDataMgr {

struct GoodsData {
  Rewards items;
  double price = 0;
};
bool isGiftCard(std::string_view id);
GoodsData getGoodsData(std::string_view id, bool iscoin, bool firstbuy);
GoodsData getCardsData(std::string_view id);
GoodsData getOnsaleData(std::string_view id);
GoodsData getGiftPackData(std::string_view id);

// What a page of the mall shows, in its order. Goods that nobody could pay for on this channel are not sold.
std::vector<const Goods*> getMallPage(int page);
double getYuan(const Goods& goods);      // what real-money goods cost, on their tag and at the desk
bool isWelfareCard(const Goods& goods);  // gives something each day
bool isSoldOut(const Goods& goods);      // sold once, and bought

const Counters& getShopItemBuyData();
void recordBuy(std::string_view id);
bool isFirstBuy(std::string_view id);

// Red dots on the hub's buttons, for the run only. Without an id: the button itself.
bool needEquipMark(const ItemId& id = {});
void setEquipMark(const ItemId& id);
void clearEquipMark(const ItemId& id = {});
bool needEquipClothesMark();
void setEquipClothesMark(bool on);
int getTotalGrass();

}  // namespace game::GameDataMgr
