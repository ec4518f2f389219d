/*
 * Drives a PersistentLink against a real socket on the loopback address and checks when it
 * connects, when it gives up, what it keeps and what input it survives. Far plays the other end on
 * its own thread, while the test's thread moves the platform's clock, each step of which updates
 * the link. Simulated time decides the pauses and timeouts, but bytes travel in real time, so the
 * helpers that wait for traffic also sleep for a moment in each round.
 */
#include "net/PersistentLink.h"

#include <gtest/gtest.h>

#include <asio.hpp>
#include <future>

#include "net/FrameReader.h"
#include "storage/Packing.h"
#include "tests/shared/Framed.h"
#include "tests/shared/TestPlatform.h"

namespace {

using asio::ip::tcp;

// A link that talks about nothing but texts.
class TextLink : public PersistentLink {
 public:
  TextLink(Network& network, int port) : PersistentLink(network, "text", 3), port_(port) {}

  using PersistentLink::update;
  void say(std::string_view text) { addFrame(frame(text)); }
  std::string heard;

  static std::string frame(std::string_view text) { return encodeChat(BSONObject{{"text", text}}); }

 private:
  std::optional<Address> server() const override { return Address{"127.0.0.1", port_}; }
  std::string initMsg() const override { return frame("hello"); }
  std::string heartbeatMsg() const override { return frame("heartbeat"); }
  OpenConnection::Decode decoder() const override {
    return [](std::string_view body) { return ResponseData{.secret = decodeChat(body)}; };
  }
  // Answers to heartbeats are only reported to the base class. The answer to "hello" is heard like
  // any text, which is why expectations begin with it.
  void handle(ResponseData message) override {
    if (message.secret["text"] == "heartbeat") return heartbeatAnswered();
    heard += message.secret["text"].text() + " ";
  }

  int port_;
};

// The other end of the line. It answers what the link says of itself, and keeps the rest.
class Far {
 public:
  // Binds without listening: the port is known and reserved, yet connecting to it is refused until
  // listen(). The thread starts afterwards, so from then on the acceptor belongs to it alone.
  Far() : acceptor_(io_) {
    bind({asio::ip::make_address("127.0.0.1"), 0});
    thread_ = std::thread([this] { io_.run(); });
  }
  ~Far() {
    io_.stop();
    thread_.join();
  }

  int port() {
    return on([this] { return acceptor_.local_endpoint().port(); });
  }
  void listen() {
    on([this] {
      acceptor_.listen();
      hushed_ = false;
      accept();
    });
  }
  // All that it is told vanishes, nothing is closed, and nobody can connect until it listens again.
  void hush() {
    // The address is read first, as a closed acceptor has none. Binding to it again without
    // listening keeps the port the link knows, and the open connection stays as it is.
    on([this] {
      tcp::endpoint here = acceptor_.local_endpoint();
      acceptor_.close();
      bind(here);
      hushed_ = true;
    });
  }
  // Whoever tries to connect hears nothing at all, not even a no.
  void overflow() {
    // Four connections that nobody accepts fill a queue of length 0, so the system leaves a
    // further one waiting instead of refusing it.
    on([this] {
      acceptor_.listen(0);
      for (tcp::socket& one : unheard_) one.async_connect(acceptor_.local_endpoint(), [](std::error_code) {});
    });
  }
  // Stops listening before it drops the connection, or the link could be back at once.
  void close() {
    hush();
    on([this] { socket_.reset(); });
    std::this_thread::sleep_for(std::chrono::milliseconds(50));  // until the link can know
  }
  void send(std::string_view bytes) {
    on([&] {
      // The link may have dropped the connection already, as it does after rubbish; that is no
      // failure of the test.
      std::error_code gone;
      if (socket_) asio::write(*socket_, asio::buffer(bytes), gone);
    });
  }
  // What it has heard since the last call.
  std::string heard() {
    return on([this] { return std::exchange(heard_, {}); });
  }

 private:
  // Runs the work on the io thread and waits for its result, so the sockets and the heard text
  // need no lock. An exception comes back through the future. Called from the io thread itself, it
  // would wait for ever.
  template <class F>
  std::invoke_result_t<F> on(F work) {
    std::packaged_task<std::invoke_result_t<F>()> task(std::move(work));
    auto result = task.get_future();
    asio::post(io_, [&task] { task(); });
    return result.get();
  }
  void bind(const tcp::endpoint& here) {
    acceptor_.open(here.protocol());
    // Has to be set before bind(), or traces of earlier connections could keep hush() from taking
    // the same port again.
    acceptor_.set_option(tcp::acceptor::reuse_address(true));
    acceptor_.bind(here);
  }
  void accept() {
    acceptor_.async_accept([this](std::error_code error, tcp::socket socket) {
      if (error) return;
      // Replacing the socket closes the former connection, whose pending read then ends with an
      // error and stops its chain. The reader is new too, so half a frame from the old line can't
      // spoil the new one.
      socket_.emplace(std::move(socket));
      reader_ = FrameReader();
      read();
      accept();
    });
  }
  void read() {
    socket_->async_read_some(asio::buffer(piece_), [this](std::error_code error, size_t count) {
      if (error) return;
      // While hushed it still reads but throws the bytes away, so the link's writes succeed and
      // only the lack of answers can tell it that the line is dead.
      if (!hushed_) reader_.add({piece_.data(), count});
      // One read may bring several frames, or only part of one.
      while (auto body = reader_.next()) {
        std::string text = decodeChat(*body)["text"].text();
        heard_ += text + " ";
        if (text == "hello" || text == "heartbeat")
          asio::write(*socket_, asio::buffer(TextLink::frame(text)));
      }
      read();
    });
  }

  asio::io_context io_;
  // Keeps run() from returning while there is nothing to do, as is the case from the constructor
  // until listen().
  asio::executor_work_guard<asio::io_context::executor_type> open_{io_.get_executor()};
  tcp::acceptor acceptor_;
  std::optional<tcp::socket> socket_;
  std::array<tcp::socket, 4> unheard_{tcp::socket(io_), tcp::socket(io_), tcp::socket(io_), tcp::socket(io_)};
  std::array<char, 4096> piece_{};
  FrameReader reader_;
  std::string heard_;
  bool hushed_ = false;
  std::thread thread_;
};

struct PersistentLinkThreads : testing::Test {
  TestPlatform platform;
  Hand hand{platform};
  Network network{platform};
  Far far;
  // Comes after far, whose port it needs, and so is destroyed before it.
  TextLink link{network, far.port()};

  struct Steps : Node {
    Steps(Parent parent, TextLink& itsLink) : Node(parent), link(itsLink) {}
    void onStep() override { link.update(); }
    TextLink& link;
  };
  PersistentLinkThreads() { platform.game.make<Steps>(link); }

  // How many seconds pass until it tries to connect, at most 100.
  long untilAttempt() {
    // An attempt is recognised by this text in the log. If the link worded it differently, each
    // wait would run through all 3000 steps.
    auto attempts = [this] {
      return std::ranges::count_if(platform.log.lines(), [](const Log::Line& line) {
        return line.text.find("连接到的地址") != std::string::npos;
      });
    };
    auto before = attempts();
    int steps = 0;
    for (; steps < 3000 && attempts() == before; ++steps) hand.pass(Platform::step);
    return std::lround(steps * Platform::step);
  }
  // The same, and then what comes of the attempt.
  long pause() {
    long seconds = untilAttempt();
    hand.advance(Platform::step);
    return seconds;
  }
  // Lets time pass until the link has heard so many characters.
  void hears(size_t count) {
    // Gives up quietly after 5000 rounds; the expectation that follows then shows what is missing.
    for (int tries = 0; tries < 5000 && link.heard.size() < count; ++tries) {
      hand.pass(Platform::step);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  // What the far end hears until this comes.
  std::string farHears(const std::string& last) {
    std::string all;
    for (int tries = 0; tries < 1000 && all.find(last) == std::string::npos; ++tries) {
      hand.advance(Platform::step);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      // far.heard() empties what it returns, so the pieces are gathered here, and a text before
      // the awaited one is returned as well.
      all += far.heard();
    }
    return all;
  }
};

TEST_F(PersistentLinkThreads, TriesAgainAfterLongerAndLongerPauses) {
  std::vector<long> pauses;
  for (int n = 0; n < 9; ++n) pauses.push_back(pause());
  // Nobody listens yet, so each attempt is refused at once and the next pause is 5 s longer, up to
  // 30 s.
  EXPECT_EQ(pauses, (std::vector<long>{0, 5, 10, 15, 20, 25, 30, 30, 30}));

  far.listen();
  EXPECT_EQ(pause(), 30);
  farHears("hello");
  hand.advance(3600);
  // More than 1000 characters, thus over 100 heartbeats in 3600 s: on average they are less than
  // 36 s apart.
  EXPECT_GT(far.heard().size(), 100 * strlen("heartbeat "));
  far.close();
  EXPECT_EQ(pause(), 0) << "after an hour of quiet the first attempt is made at once";
  EXPECT_EQ(pause(), 5) << "and the pauses are short again";
}

TEST_F(PersistentLinkThreads, AnAttemptWithoutAnAnswerIsGivenUp) {
  far.overflow();
  std::vector<long> pauses;
  for (int n = 0; n < 5; ++n) pauses.push_back(untilAttempt());
  // Pauses count from the start of an attempt: the first would be 5 s, but the attempt itself
  // lasts 8, so the second comes after 8 s. From 10 s on the pause is the longer of the two.
  EXPECT_EQ(pauses, (std::vector<long>{0, 8, 10, 15, 20})) << "one at a time, and each lasts 8 s at most";
}

TEST_F(PersistentLinkThreads, ADeadLineIsNoticedAndWhatWaitsIsKept) {
  far.listen();
  EXPECT_EQ(farHears("hello"), "hello ");
  link.say("a");
  EXPECT_EQ(farHears("a"), "a ");
  hand.advance(5);
  far.heard();
  far.hush();
  // The heartbeat is due at 3 + 33 = 36, so at 37 it has been handed over and needs only real time
  // to be written. Unanswered for 15 s, it ends the connection at about 51.
  hand.pass(37 - platform.clock.seconds());
  std::this_thread::sleep_for(std::chrono::milliseconds(100));  // until the heartbeat is written
  pause();
  EXPECT_NEAR(platform.clock.seconds(), 3 + 33 + 15, 1) << "a heartbeat has waited 15 s for its answer";
  // Of 55 texts said while there is no line, the last 50 are kept: 0 to 4 are dropped, and 5 to 54
  // follow the "hello" of the new connection in order.
  for (int n = 0; n < 55; ++n) link.say(std::to_string(n));
  far.listen();
  std::string kept = "hello ";
  for (int n = 5; n < 55; ++n) kept += std::to_string(n) + " ";
  EXPECT_EQ(farHears("54"), kept);
}

TEST_F(PersistentLinkThreads, HearsWholeMessagesHoweverTheyCome) {
  far.listen();
  farHears("hello");
  std::string stream = TextLink::frame("one") + TextLink::frame("two") + TextLink::frame("three");
  std::string all = "hello ";
  // Cuts the same three frames at every seventh byte, within lengths as well as bodies. The step
  // between the two halves gives the link a chance to read the first one alone.
  for (size_t cut = 0; cut <= stream.size(); cut += 7) {
    far.send(stream.substr(0, cut));
    hand.pass(Platform::step);
    far.send(stream.substr(cut));
    all += "one two three ";
  }
  hears(all.size());
  EXPECT_EQ(link.heard, all);
}

TEST_F(PersistentLinkThreads, OutlivesHostileFrames) {
  // A senseless length leaves no way to find the next frame, so the link has to connect anew and
  // "honest" is lost. A frame of sound length with bad content costs only itself and one line in
  // the log.
  struct Case {
    const char* what;
    std::string bytes;
    bool isLast;  // what follows can't be read
  };
  // Taken as a length with the highest byte first, the "HTTP" of the rubbish is 1,213,486,160. The
  // spaces are 64 MB only once unzipped, so the size of the frame gives no warning.
  const Case cases[] = {
      {"a length of -1", "\xff\xff\xff\xff", true},
      {"one of 2 GB", "\x7f\xff\xff\xff", true},
      {"plain rubbish", "HTTP/1.1 400 Bad Request\r\n\r\n", true},
      {"64 MB in a small frame", framed(packing::zip(std::string(64 << 20, ' '))), false},
      {"a long message", framed(packing::zip(R"({"text":")" + std::string(100'000, 'x') + "\"}")), false},
      {"text nested too deeply", framed(packing::zip(R"({"text":)" + std::string(100'000, '['))), false},
      {"no zipped text", framed("0123456789"), false},
  };
  far.listen();
  // Waits for the answer to the first "hello", which would otherwise turn up in the first case.
  hears(1);
  for (const Case& one : cases) {
    link.heard.clear();
    platform.log.clear();
    far.send(one.bytes);
    far.send(TextLink::frame("honest"));
    hears(1);
    // A new connection begins with the answer to its first message.
    EXPECT_EQ(link.heard, one.isLast ? "hello " : "honest ") << one.what;
    EXPECT_EQ(platform.log.errors(), one.isLast ? 0 : 1) << one.what << platform.errors();
  }
}

}  // namespace
