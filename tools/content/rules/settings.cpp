// settings.json: the keys that this build's content and game share.
#include "tools/content/rule.h"

namespace content {

void planSettings(Plan& plan) {
  Value settings = Value::map();
  for (const char* key : {"tableKey", "apiKey", "apiSecret", "recordKey"}) settings.set(key, plan.key(key));
  const std::string text = settings.write();
  plan.add({.name = "settings", .settings = text, .make = [text](Work& work) {
              work.write("settings.json", text);
            }});
}

}  // namespace content
