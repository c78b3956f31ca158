// The service against clients that mean it ill, and against being killed.
#include "tools/webservice/service.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <thread>

#include "engine/system/cipher.h"
#include "tests/ownfolder.h"
#include "tools/webservice/database.h"

namespace webservice {
namespace {

// Each test has a folder of its own; services started one after the other in a test share it, and
// so share their players. With forPlay off, "/play" is answered with 404.
class ServiceTest : public testing::Test {
 protected:
  Service::Settings settings(int port = 0) const {
    return {.folder = folder_.string(), .keys = {"KEY", "SECRET"}, .port = port, .forPlay = false};
  }
  const OwnFolder folder_;
};

// Port 0 lets the system choose, so the real port is read from behind the last colon of the
// address. The caller closes the socket.
int connectTo(const Service& service) {
  const int client = ::socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  const std::string at = service.address();
  address.sin_port = htons(uint16_t(std::stoi(at.substr(at.rfind(':') + 1))));
  EXPECT_EQ(::connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  return client;
}

// Reads until the other side closes, so it returns only if the service ends the connection after
// its answer. MSG_NOSIGNAL matters where the service refuses early and closes: writing to it would
// otherwise raise SIGPIPE and end the whole test program.
std::string send(const Service& service, const std::string& bytes) {
  const int client = connectTo(service);
  ::send(client, bytes.data(), bytes.size(), MSG_NOSIGNAL);
  std::string answer;
  char part[4096];
  for (ssize_t got; (got = ::recv(client, part, sizeof part, 0)) > 0;) answer.append(part, size_t(got));
  ::close(client);
  return answer;
}

std::string post(const std::string& path, const std::string& body) {
  return "POST " + path + " HTTP/1.1\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

std::string login(const std::string& device) {
  Value record =
      Value::Map{{"api_key", "KEY"}, {"channel", "YOUKE"}, {"device_id", device}, {"account_id", "YOUKE"}};
  // The signed text is key, channel, device, account and secret without separators: for device "a"
  // it is "KEYYOUKEaYOUKESECRET".
  record.set("signature", engine::md5("KEYYOUKE" + device + "YOUKESECRET"));
  return post("/interface/registerApi.class.php", record.write());
}

TEST_F(ServiceTest, RefusesWhatIsMalformed) {
  const Service service(settings());
  // "{}" is readable but unsigned, hence 403, while "rubbish" can't be parsed, hence 400. The last
  // two never send what they announce or begin, so the 413 has to come before the request is
  // complete.
  const struct {
    std::string bytes;
    int status;
  } cases[] = {{login("a"), 200},
               {post("/interface/registerApi.class.php", "{}"), 403},
               {post("/interface/registerApi.class.php", "rubbish"), 400},
               {post("/interface/nothing", "{}"), 404},
               {post("/play", "ban"), 404},  // only plays may
               {"GET /packages/../players.db HTTP/1.1\r\n\r\n", 404},
               {"GET /interface/registerApi.class.php HTTP/1.1\r\n\r\n", 405},
               {"rubbish\r\n\r\n", 400},
               {"POST /x HTTP/1.1\r\nContent-Length: -1\r\n\r\n", 400},
               {"POST /x HTTP/1.1\r\nContent-Length: 99999999\r\n\r\n", 413},
               {"GET /" + std::string(40000, 'x'), 413}};
  for (const auto& c : cases) {
    // "HTTP/1.1 " has nine characters and the status three, which makes twelve.
    const std::string answer = send(service, c.bytes);
    EXPECT_EQ(answer.substr(0, 12), "HTTP/1.1 " + std::to_string(c.status)) << c.bytes.substr(0, 80);
  }
}

TEST_F(ServiceTest, FirstStartsAtTheSameMomentAllHaveOne) {
  // A race doesn't show every time, so it is tried ten times, each with a database file that
  // doesn't exist yet.
  for (int round = 0; round < 10; ++round) {
    const OwnFolder fresh;
    std::atomic<int> running = 0;
    std::vector<std::jthread> starts;
    for (int game = 0; game < 4; ++game)
      starts.emplace_back([&] {
        try {
          const Database players(fresh.string() + "/players.db");
          ++running;
        } catch (const std::exception& fault) {
          // An exception that left the thread's function would end the whole program instead of
          // failing this test.
          ADD_FAILURE() << fault.what();
        }
      });
    // Destroying a jthread joins it, so the count is final when it is compared.
    starts.clear();
    EXPECT_EQ(running, 4);
  }
}

TEST_F(ServiceTest, SlowClientsKeepNobodyWaiting) {
  const Service service(settings());
  std::vector<int> slow;
  // Fifty connections stay open with half a request line. A service that served one after the
  // other would wait for the first and never reach the login.
  for (int i = 0; i < 50; ++i) {
    slow.push_back(connectTo(service));
    ::send(slow.back(), "POST /", 6, MSG_NOSIGNAL);
  }
  EXPECT_NE(send(service, login("a")).find("\"uuid\""), std::string::npos);
  for (const int client : slow) ::close(client);
}

TEST_F(ServiceTest, KeepsItsPlayersWhenItIsKilled) {
  int line[2];
  ASSERT_EQ(::pipe(line), 0);
  // Forked before this process starts a service: only the calling thread lives on in a child, so a
  // service already running would be without its threads there.
  const pid_t child = ::fork();
  if (child == 0) {
    // The child sends its answer through the pipe and then kills itself. SIGKILL runs no
    // destructors, so what the second service finds was on the disk when the login was answered.
    const Service service(settings());
    const std::string answer = send(service, login("a"));
    [[maybe_unused]] const ssize_t told = ::write(line[1], answer.data(), answer.size());
    ::kill(::getpid(), SIGKILL);
  }
  char answer[4096];
  const ssize_t size = ::read(line[0], answer, sizeof answer);
  ::waitpid(child, nullptr, 0);
  // A failed read gives -1, which as a size_t would be enormous; as 0 it gives an empty text, and
  // the next check fails plainly.
  const std::string first(answer, size_t(std::max<ssize_t>(size, 0)));
  ASSERT_NE(first.find("\"error_code\":1"), std::string::npos);

  const Service service(settings());
  const std::string again = send(service, login("a"));
  // The first login got 1 for a new player, this one gets 2 for a known one, with the same answer
  // from "uuid" on.
  EXPECT_NE(again.find("\"error_code\":2"), std::string::npos);
  EXPECT_EQ(again.substr(again.find("\"uuid\"")), first.substr(first.find("\"uuid\"")));
}

}  // namespace
}  // namespace webservice
