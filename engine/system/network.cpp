// Whether there is a network at all: an interface other than the loop-back that has an address.
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>
#include <unistd.h>

#include <string>

#include "engine/base/clock.h"
#include "engine/system/http.h"

namespace engine {
namespace {

struct Network {
  int setHas = -1, setWifi = -1;  // by hand
  bool has = false, wifi = false;
  double lookedAt = -1e9;
};

Network& network() {
  static Network n;
  return n;
}

void look(Network& n) {
  n.has = n.wifi = false;
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return;
  for (const ifaddrs* i = all; i; i = i->ifa_next) {
    if (!i->ifa_addr || !(i->ifa_flags & IFF_UP) || (i->ifa_flags & IFF_LOOPBACK)) continue;
    const int family = i->ifa_addr->sa_family;
    if (family == AF_INET6) {
      const auto* a = reinterpret_cast<const sockaddr_in6*>(i->ifa_addr);
      if (IN6_IS_ADDR_LINKLOCAL(&a->sin6_addr)) continue;  // every cable has one
    } else if (family != AF_INET) {
      continue;
    }
    n.has = true;
    if (access(("/sys/class/net/" + std::string(i->ifa_name) + "/wireless").c_str(), F_OK) == 0)
      n.wifi = true;
  }
  freeifaddrs(all);
}

// Asked often, looked at every other second. Scripted runs have one wherever they run.
const Network& known() {
  Network& n = network();
  if (clock().isByHand()) {
    n.has = n.wifi = true;
  } else if (const double now = clock().monotonic(); now - n.lookedAt > 2) {
    n.lookedAt = now;
    look(n);
  }
  return n;
}

}  // namespace

bool hasNetwork() {
  const Network& n = known();
  return n.setHas >= 0 ? n.setHas > 0 : n.has;
}

bool hasWifi() {
  const Network& n = known();
  return hasNetwork() && (n.setWifi >= 0 ? n.setWifi > 0 : n.wifi);
}

void setNetwork(int has, int wifi) {
  Network& n = network();
  n.setHas = has;
  n.setWifi = wifi;
  n.lookedAt = -1e9;
}

}  // namespace engine
