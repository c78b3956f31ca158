/*
 * Cuts a string at its separator and sets each piece as a label one character wide, so that it
 * reads downwards. The constructor does all the work.
 */
#include "game/ui/vtext.h"

#include "engine/draw/label.h"
#include "game/core/texts.h"

namespace game {
using namespace engine;

VText::VText(const Settings& settings) {
  const auto columns = Util::split(settings.content, settings.sep);
  const float gap = settings.gap > 0 ? settings.gap : settings.fontsize;
  // Each column but the last adds a gap: three at size 20 with gap 30 take 20 + 90 - 30 = 80.
  const float width = settings.fontsize + gap * float(columns.size()) - gap;
  setAnchor(0.5f, 0.5f);
  setSize({columns.empty() ? 0 : width, settings.height});
  const bool fromRight = settings.direction == RIGHT_TO_LEFT;
  float x = fromRight ? width : 0;
  for (const std::string& text : columns) {
    Label& column =
        add<Label>(text, settings.fontsize,
                   settings.fontname.empty() ? std::string_view(Label::kFont) : settings.fontname);
    column.setBox(settings.fontsize, settings.height);
    column.setLineHeight(settings.fontsize * 1.1f);
    column.setColor(settings.color);
    // The anchor follows the direction, so x is the outer edge of a column on either way and the
    // first one starts flush with the node.
    column.setAnchor(fromRight ? 1 : 0, 1);
    column.setPosition(x, settings.height);
    x += fromRight ? -gap : gap;
  }
}

}  // namespace game
