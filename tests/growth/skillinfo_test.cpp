// Another player's skill, as his record tells it.
#include "engine/widget/widget.h"
#include "game/growth/growthscreens.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {

using engine::Value;

class SkillInfo : public UiTest {};

// The record comes from elsewhere, so its level may be anything: 999 is shown as 3, -7 as 1, and
// skills that are no list at all give 1. The id may be a text or a number.
TEST_F(SkillInfo, ALevelThatCantBeIsHeldInRange) {
  addGrowthScreens();
  const struct {
    Value record;
    const char* shown;
  } cases[] = {
      {Value::Map{{"skills", Value::List{Value::Map{{"id", "41002"}, {"lv", 2}}}}}, "等级 2/3"},
      {Value::Map{{"skills", Value::List{Value::Map{{"id", 41002}, {"lv", 999}}}}}, "等级 3/3"},
      {Value::Map{{"skills", Value::List{Value::Map{{"id", "41002"}, {"lv", -7}}}}}, "等级 1/3"},
      {Value::Map{{"skills", "none"}}, "等级 1/3"},
  };
  for (const auto& c : cases) {
    engine::Node* info =
        Screens::openOn(*scene, 1, "app.item.DetailSkillInfoForShow", {{"id", "41002"}, {"data", c.record}});
    ASSERT_TRUE(info);
    const auto* text = dynamic_cast<engine::Text*>(find("infolevel"));
    ASSERT_TRUE(text);
    EXPECT_EQ(text->text(), c.shown);
    // The old screen has to go first, or find could return its text for the next case.
    info->removeFromParent();
    run(0.05);
  }
}

}  // namespace
}  // namespace game
