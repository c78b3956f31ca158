/*
 * Signs requests with the build's key and secret, in two ways that differ in the order of the
 * values. Both hash the values alone, without names or separators, and put the secret last.
 */
#include "game/online/signing.h"

#include <algorithm>

#include "engine/system/cipher.h"
#include "game/core/gametime.h"
#include "game/core/switches.h"
#include "game/core/texts.h"

namespace game {

using engine::Value;

// The order of the fields is part of the signature. With key K and the values 7 and x, the hash is
// of "K7x" and the secret.
Value signedRecord(Value::Map fields) {
  fields.insert(fields.begin(), {"api_key", buildSetting("apiKey")});
  std::string all;
  for (const auto& [name, value] : fields) all += value.text();
  fields.emplace_back("signature", engine::md5(all + buildSetting("apiSecret")));
  return fields;
}

std::vector<std::string> getSortKeys(const Value& record) {
  std::vector<std::string> keys;
  for (const auto& [name, value] : record.entries()) keys.push_back(name);
  std::sort(keys.begin(), keys.end());
  return keys;
}

// joined reads the record as it stands at each call. The first hash goes into "random_id"; the
// second, taken after that is set, covers it too, so these steps can't change places. What isn't a
// map comes back unsigned.
Value reorderRequestData(Value record) {
  if (!record.isMap()) return record;
  const auto joined = [&] {
    std::string all;
    for (const std::string& key : getSortKeys(record)) all += record[key].text();
    return all;
  };
  record.set("random_id", std::to_string(int64_t(Util::getCurTime())) + "|" + engine::md5(joined()) + "|" +
                              Util::genID(16));
  record.set("signature", engine::md5(joined() + buildSetting("apiSecret")));
  return record;
}

}  // namespace game
