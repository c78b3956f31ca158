// texts/novel/x.txt -> novel/x.txt, and words.txt, hidden like the tables; every other text stays as it is:
// texts/info/x.txt -> info/x.txt.
#include "engine/system/cipher.h"
#include "tools/content/rule.h"

namespace content {

void planTexts(Plan& plan) {
  const std::string key = plan.settings()["tableKey"].text();
  for (const std::string& file : plan.list("texts", "")) {
    std::string built = file.substr(std::string_view("texts/").size());
    bool hidden = built.starts_with("novel/") || built == "words.txt";
    plan.add({.name = file, .sources = {file}, .settings = hidden ? key : "", .make = [=](Work& work) {
                const std::string& text = work.source(file);
                work.define("text", built);
                work.write(built, hidden ? engine::base64(engine::encipher(withLineEnds(text), key)) : text);
              }});
  }
}

}  // namespace content
