/*
 * Checks web transfers and the bundle cache against small servers on this machine, or against a
 * hook that answers in their place. A transfer is started first and then frames of the fixture's
 * app are run until it is done; only then are its status, text and error read. The server handlers
 * choose by the request what to send, including answers that break off, lead elsewhere or never
 * end. A transfer that fails still finishes, with its cause in the error.
 */
#include "engine/system/BundleCache.h"
#include "engine/system/Http.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

#include "engine/base/Files.h"
#include "engine/scene/App.h"
#include "support/LoopbackServer.h"
#include "support/TemporaryFolder.h"

using engine::Transfer;

namespace {

class HttpTest : public testing::Test {
protected:
    // The variable stays set for the rest of the process, so a request to a local server that went
    // through a proxy would fail here. This body runs after folder and app have been built.
    HttpTest() { setenv("all_proxy", "http://127.0.0.1:9", 1); }  // nobody there: it is not for this machine

    /// Runs frames until it has finished; false after 10 s.
    bool Finish(const engine::Pending& pending) {
        // 2000 rounds of 5 ms make the 10 s. Without the sleep the frames could use up all rounds
        // before a server has had time to answer.
        for (int i = 0; i < 2000 && !pending.Done(); ++i) {
            app.Run(1, 0.01f);
            if (!pending.Done()) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return pending.Done();
    }
    // Checks with EXPECT, since an ASSERT cannot stand in a function that returns a value. After a
    // timeout the unfinished transfer is returned all the same.
    std::shared_ptr<Transfer> Get(const std::string& url) {
        auto transfer = engine::Get(url);
        EXPECT_TRUE(Finish(*transfer)) << url;
        return transfer;
    }
    // Only starts the transfer; the caller has to pass it to Finish before reading the answer.
    static std::shared_ptr<Transfer> Post(const std::string& url, std::string body,
                                          std::vector<std::pair<std::string, std::string>> headers = {}) {
        return engine::Send({.url = url, .post = true, .body = std::move(body), .headers = std::move(headers)});
    }

    // Has to stay above app, whose initialiser reads the path. In this order the folder also
    // outlives the app.
    TemporaryFolder folder;
    engine::App app{{.headless = true, .dataFolder = folder.path}};
};

}  // namespace

TEST_F(HttpTest, PostsBytesAndGetsTheAnswer) {
    std::string request;
    LoopbackServer server([&](LoopbackServer::Client& client) {
        request = client.ReadRequest();
        // The length is given because a plain literal would end at the zero byte: five bytes up to
        // the colon, the zero, three bytes of UTF-8 for the syllable and the brace make 10.
        client.Answer("200 OK", std::string("{\"a\":\0가}", 10));
    });
    const std::string body("x\0&=\n", 5);
    const auto transfer = Post(server.Url("/vrw/login?x=1"), body, {{"Content-Type", "application/json"}});
    // Nothing is done before a frame has run, however fast the server is.
    EXPECT_FALSE(transfer->Done());
    ASSERT_TRUE(Finish(*transfer));
    EXPECT_TRUE(transfer->Ok()) << transfer->error;
    EXPECT_EQ(transfer->status, 200);
    EXPECT_EQ(transfer->text, std::string("{\"a\":\0가}", 10));
    EXPECT_TRUE(request.starts_with("POST /vrw/login?x=1 HTTP/1.1\r\n")) << request;
    EXPECT_NE(request.find("Content-Type: application/json\r\n"), std::string::npos);
    // The blank line ends the headers, so the body must follow it byte for byte, with the zero and
    // the line break unchanged.
    EXPECT_TRUE(request.ends_with("\r\n\r\n" + body));
}

TEST_F(HttpTest, ErrorsComeWithTheirCause) {
    // A path that matches neither line gets no answer at all, which /nothing relies on.
    LoopbackServer server([](LoopbackServer::Client& client) {
        const std::string request = client.ReadRequest();
        if (request.starts_with("GET /missing")) return client.Answer("404 Not Found", "page");
        // Promises 10 bytes and sends 4, so the answer is cut short.
        if (request.starts_with("GET /half")) return client.Write("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf");
    });
    const auto missing = Get(server.Url("/missing"));
    EXPECT_FALSE(missing->Ok());
    EXPECT_EQ(missing->status, 404);
    // The page sent along with an error status stays readable.
    EXPECT_EQ(missing->text, "page");
    // In turn: an answer cut short, none at all, a port where nobody listens, two schemes that are
    // not for the web, and addresses without a scheme. Each has to finish with an error instead of
    // waiting.
    for (const std::string& url :
         {server.Url("/half"), server.Url("/nothing"), "http://127.0.0.1:" + std::to_string(ClosedPort()) + "/",
          std::string("file:///etc/hosts"), std::string("ftp://127.0.0.1/"), std::string("127.0.0.1/"), std::string()})
        EXPECT_NE(Get(url)->error, "") << url;
}

TEST_F(HttpTest, AnswersHaveALargestSize) {
    LoopbackServer server([](LoopbackServer::Client& client) {
        client.ReadRequest();
        client.Answer("200 OK", std::string(5000, 'x'));
    });
    // The limit is inclusive: an answer of 5000 bytes fails at 4999 and passes at 5000.
    for (const int longest : {4999, 5000}) {
        const auto transfer = engine::Send(engine::WebRequest{.url = server.Url("/"), .longest = longest});
        ASSERT_TRUE(Finish(*transfer));
        EXPECT_EQ(transfer->error, longest < 5000 ? "the answer is too long" : "");
        // The number serves as the version too, so the second round asks for a different version
        // than the first.
        const auto bundle = engine::BundleCache::Load(server.Url("/bundle"), longest, longest);
        ASSERT_TRUE(Finish(*bundle));
        EXPECT_EQ(bundle->bundle != nullptr, longest == 5000);
    }
}

TEST_F(HttpTest, RedirectsCountForGetOnly) {
    LoopbackServer server([](LoopbackServer::Client& client) {
        const std::string request = client.ReadRequest();
        // The blanks on both sides make this match the whole target of a line such as "GET /a
        // HTTP/1.1", not just its beginning.
        if (request.find(" /a ") != std::string::npos) return client.Answer("302 Found", "old", "Location: /b\r\n");
        if (request.find(" /loop ") != std::string::npos) return client.Answer("302 Found", "", "Location: /loop\r\n");
        if (request.find(" /file ") != std::string::npos)
            return client.Answer("302 Found", "", "Location: file:///etc/hosts\r\n");
        client.Answer("200 OK", "new");
    });
    // /a leads to /b, which falls through to the last answer, so the text must be that of the
    // second request and not "old".
    const auto followed = Get(server.Url("/a"));
    EXPECT_EQ(followed->text, "new") << followed->error;
    // /loop leads to itself, so this finishes only because the client gives up following.
    EXPECT_NE(Get(server.Url("/loop"))->error, "");
    EXPECT_NE(Get(server.Url("/file"))->error, "");
    // The same redirect that Get followed ends a POST with an error.
    const auto posted = Post(server.Url("/a"), "x");
    ASSERT_TRUE(Finish(*posted));
    EXPECT_NE(posted->error, "");
}

TEST_F(HttpTest, HttpsIsSpokenOnlyWithWhomItTrusts) {
    // Atomic because the handlers count while the test waits in Finish. Both https servers share
    // the first counter.
    std::atomic<int> asked = 0, askedInTheClear = 0;
    LoopbackServer open([&](LoopbackServer::Client& client) {
        client.ReadRequest();
        ++askedInTheClear;
        client.Answer("200 OK", "anybody could have written this");
    });
    const auto serve = [&](LoopbackServer::Client& client) {
        const std::string request = client.ReadRequest();
        // An empty request means that the client left before asking anything, so it is not
        // counted.
        if (!request.empty()) ++asked;
        if (request.starts_with("GET /away"))
            return client.Answer("302 Found", "", "Location: " + open.Url("/") + "\r\n");
        client.Answer("200 OK", request.starts_with("POST") ? "taken" : "secret");
    };
    const Certificate own("127.0.0.1"), ofAnother("game.example");
    LoopbackServer server(serve, &own), other(serve, &ofAnother);

    EXPECT_NE(Get(server.Url("/"))->error, "") << "signed by nobody known";
    // Both certificates become known, so that the refusal of the second server can come only from
    // the name in its certificate.
    engine::Files::Write("trusted.pem", own.text + ofAnother.text);
    engine::SetWebCertificates(engine::Files::Folder() + "/trusted.pem");
    EXPECT_NE(Get(other.Url("/"))->error, "") << "the certificate of another host";
    EXPECT_EQ(asked, 0) << "nothing was told to either of them";

    const auto trusted = Get(server.Url("/"));
    EXPECT_EQ(trusted->text, "secret") << trusted->error;
    // More than one TLS record can hold, which is 16 KiB at most.
    const auto posted = Post(server.Url("/"), std::string(100'000, 'x'));
    ASSERT_TRUE(Finish(*posted));
    EXPECT_EQ(posted->text, "taken") << posted->error;
    // The open server would have answered with 200, so the error comes from refusing the redirect;
    // the counter shows that it was not even asked.
    EXPECT_NE(Get(server.Url("/away"))->error, "") << "never from https to http";
    EXPECT_EQ(askedInTheClear, 0);
}

TEST_F(HttpTest, NoClockKeepsAFamiliarServerAway) {
    const Certificate outdated("127.0.0.1", -1);
    LoopbackServer server(
        [](LoopbackServer::Client& client) {
            client.ReadRequest();
            client.Answer("200 OK", "welcome");
        },
        &outdated);
    const std::string file = engine::Files::Folder() + "/known.pem";
    engine::Files::Write("known.pem", outdated.text);
    engine::SetWebCertificates(file);
    // The file holds this very certificate and it names the right host, so its dates are the only
    // reason left to refuse it.
    EXPECT_NE(Get(server.Url("/"))->error, "") << "dates count for all others";
    // The exception is given for one host and port. The same request then succeeds with the same
    // certificate.
    engine::TrustServer("127.0.0.1:" + std::to_string(server.Port()), file, "127.0.0.1");
    const auto known = Get(server.Url("/"));
    EXPECT_EQ(known->text, "welcome") << known->error;
}

TEST_F(HttpTest, EndsWhenNoByteComes) {
    // These three are declared before the server, so that they outlive the handler that uses them.
    std::mutex lock;
    std::condition_variable over;
    bool isOver = false;
    LoopbackServer server([&](LoopbackServer::Client& client) {
        const bool isPost = client.ReadRequest().starts_with("POST");
        // Promises 1000 bytes while at most 200 follow, so even the trickle for a POST never
        // completes the answer.
        client.Write("HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\n");
        std::unique_lock hold(lock);  // a POST gets a byte now and then, which does not help it
        // 200 rounds of 50 ms end the handler after about 10 s even if the flag is never set. The
        // wait frees the lock, so the test can take it meanwhile.
        for (int i = 0; i < 200 && !isOver; ++i) {
            if (isPost) client.Write("x");
            over.wait_for(hold, std::chrono::milliseconds(50));
        }
        // Cleared for the second request, which uses the same flag.
        isOver = false;
    });
    // Six times the 50 ms between two bytes of the POST answer: a patience that began anew with
    // each byte would not run out.
    engine::SetWebPatience(0.3f);
    for (const bool isPost : {false, true}) {
        const auto transfer = isPost ? Post(server.Url("/"), "x") : engine::Get(server.Url("/"));
        EXPECT_TRUE(Finish(*transfer));
        EXPECT_EQ(transfer->error, "no answer in time");
        const std::lock_guard hold(lock);
        isOver = true;
        over.notify_all();
    }
}

TEST_F(HttpTest, TestsAnswerInPlaceOfServers) {
    // The hook fills in status and text itself, so the error of the GET below can come only from
    // its status 500.
    engine::SetWebAnswers([](Transfer& transfer) {
        transfer.status = transfer.request.post ? 200 : 500;
        transfer.text = transfer.request.body + "!";
        return true;
    });
    const auto posted = Post("http://game.example/a", "x");
    // Not the fixture's Get, which would run frames and so finish both transfers before the next
    // check.
    const auto got = engine::Get("http://game.example/a");
    EXPECT_FALSE(posted->Done());
    app.Run(1, 0.01f);
    EXPECT_TRUE(posted->Ok());
    EXPECT_EQ(posted->text, "x!");
    EXPECT_TRUE(got->Done());
    EXPECT_NE(got->error, "");
}

TEST_F(HttpTest, BundlesAreDownloadedOnce) {
    std::map<std::string, int> asked;
    engine::SetWebAnswers([&](Transfer& transfer) {
        const std::string& url = transfer.request.url;
        ++asked[url];
        transfer.status = url.ends_with("missing") ? 404 : 200;
        transfer.text = "bytes of " + url;
        return true;
    });
    // Dots, slashes and a blank make this address unfit as a plain file name, yet the cache has to
    // find it again under the same address.
    const std::string url = "http://patch.example/bundle/../7/Game Data.bundle?x=/../../y";
    EXPECT_FALSE(engine::BundleCache::Has(url, 3));
    // The first load asks the server, the second is met from the cache and version 4 is asked for
    // anew: two requests for three loads.
    for (int version : {3, 3, 4}) {
        const auto load = engine::BundleCache::Load(url, version, 1000);
        ASSERT_TRUE(Finish(*load));
        ASSERT_TRUE(load->bundle) << load->error;
        EXPECT_EQ(load->bundle->bytes, "bytes of " + url);
        EXPECT_EQ(load->Progress(), 1);
    }
    EXPECT_EQ(asked[url], 2);
    // Version 3 is still kept after version 4 has arrived.
    EXPECT_TRUE(engine::BundleCache::Has(url, 3));
    // The same end of the path on another host does not count as the same bundle.
    EXPECT_FALSE(engine::BundleCache::Has("http://other.example/7/Game Data.bundle", 3));
    EXPECT_GT(engine::BundleCache::FreeSpace(), 0);

    // The hook gives a text with its 404 too, so it is the status that keeps this answer out of
    // the cache.
    const auto missing = engine::BundleCache::Load("http://patch.example/missing", 1, 1000);
    ASSERT_TRUE(Finish(*missing));
    EXPECT_NE(missing->error, "");
    EXPECT_EQ(missing->bundle, nullptr);
    EXPECT_FALSE(engine::BundleCache::Has("http://patch.example/missing", 1));
}

// Does without the fixture, because the app has to end while its transfer is still open. The
// shared pointer keeps the transfer readable afterwards.
TEST(Http, TransfersEndWithTheApplication) {
    // Reads but never answers, so no answer can finish the transfer before the app ends.
    LoopbackServer server([](LoopbackServer::Client& client) { client.Read(100'000); });
    std::shared_ptr<Transfer> transfer;
    {
        engine::App app({.headless = true});
        transfer = engine::Get(server.Url("/"));
        app.Run(2, 0.01f);
    }
    // A second app must not carry on with what the first one left behind.
    engine::App next({.headless = true});
    next.Run(2, 0.01f);
    EXPECT_FALSE(transfer->Done());
}
