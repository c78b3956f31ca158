// settings.json: what this build's content and game share, from build/settings.json. Operators add their
// addresses there.
#include "tools/content/rule.h"

namespace content {

void planSettings(Plan& plan) {
  const std::string text = plan.settings().write();
  plan.add({.name = "settings", .settings = text, .make = [text](Work& work) {
              work.write("settings.json", text);
            }});
}

}  // namespace content
