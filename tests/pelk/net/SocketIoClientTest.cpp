#include "pelk/net/SocketIoClient.h"

#include "pelk/net/SocketThread.h"
#include "support/SocketIoPeer.h"

#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <chrono>
#include <cstdlib>
#include <future>
#include <optional>
#include <thread>

namespace pelk {
namespace {

using test::Line, test::SocketIoPeer;

class SocketIo : public testing::Test {
protected:
    SocketIo() {
        client->onConnected([this] { heard += "connected "; });
        client->onDisconnected([this] { heard += "lost "; });
        client->on("news", [this](const std::string& text) { heard += text + " "; });
    }

    void connect(const std::string& url) {
        client->connect(url, [this](const std::string&) { heard += "failed "; });
    }

    /// Frames pass until something was heard that ends so, for at most ten seconds.
    [[nodiscard]] bool hears(const std::string& ending) {
        for (int frame = 0; frame < 2000 && !heard.ends_with(ending); ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            if (client) client->pump();
        }
        return heard.ends_with(ending);
    }

    SocketThread thread;
    std::optional<SocketIoClient> client{std::in_place, thread};
    std::string heard;
};

TEST_F(SocketIo, EventsOfAnySizeGoBothWays) {
    const std::string city = "\"a\\city\" of é" + std::string(5'000'000, 'x');
    std::string atServer;
    {
        const SocketIoPeer server([&](const Line& line) {
            line.welcome();
            atServer = line.hear();
            line.say(atServer);
            line.say(R"(42["other","not listened to"])");
            line.say(R"(42["news)");
            line.say(R"(427["news","with a number"])");
        });
        connect(server.url());
        client->emit("news", city);  // waits for the connection
        ASSERT_TRUE(hears("lost "));
    }
    EXPECT_TRUE(heard == "connected " + city + " with a number lost ") << heard.substr(0, 100);
    EXPECT_TRUE(atServer.starts_with(R"(42["news","\"a\\city\" of é)")) << atServer.substr(0, 100);
    EXPECT_FALSE(client->connected());
}

TEST_F(SocketIo, PingsAreAnsweredWhileTheGameIsBusy) {
    std::promise<std::string> answer;
    const SocketIoPeer server([&](const Line& line) {
        line.welcome();
        line.say("2");
        answer.set_value(line.hear());
    });
    connect(server.url());
    std::future<std::string> answered = answer.get_future();
    ASSERT_EQ(answered.wait_for(std::chrono::seconds(10)), std::future_status::ready);
    EXPECT_EQ(answered.get(), "3");
    EXPECT_EQ(heard, "") << "callbacks wait for the pump";
}

TEST_F(SocketIo, AServerThatListensIsNotGivenUpAlthoughItIsSilent) {
    for (const bool isListening : {true, false}) {
        const SocketIoPeer server([&](const Line& line) {
            line.say(R"(0{"pingInterval":400,"pingTimeout":200})");
            (void)line.hear();
            line.say("40{}");
            if (!isListening) std::this_thread::sleep_for(std::chrono::seconds(2));
            line.say(line.hear());
        });
        heard.clear();
        connect(server.url());
        ASSERT_TRUE(hears("connected "));
        std::this_thread::sleep_for(std::chrono::milliseconds(1500));
        client->emit("news", "Hello!");
        EXPECT_TRUE(hears("lost "));
        EXPECT_EQ(heard, isListening ? "connected Hello! lost " : "connected lost ");
    }
}

TEST_F(SocketIo, WhoCannotConnectHearsSoOnce) {
    struct Case {
        const char* name;
        const char* url;  // or else the peer's
        std::function<void(const Line&)> talk;
    };
    const Case cases[] = {
        {"nobody listens", "ws://127.0.0.1:1", {}},
        {"no such name", "ws://nobody.invalid", {}},
        {"no address", "http://127.0.0.1", {}},
        {"it hangs up", nullptr, [](const Line&) {}},
        {"it speaks something else", nullptr, [](const Line& line) { line.say("hello"); }},
        {"it refuses", nullptr,
         [](const Line& line) {
             line.say("0{}");
             line.hear();
             line.say(R"(44{"message":"full"})");
             line.hear();
         }},
    };
    for (const Case& c : cases) {
        const SocketIoPeer server(c.talk);
        heard.clear();
        connect(c.url ? c.url : server.url());
        EXPECT_TRUE(hears("failed ")) << c.name;
        client->pump();
        EXPECT_EQ(heard, "failed ") << c.name;
    }
}

TEST_F(SocketIo, AClosedConnectionSendsItsLastWordsAndReportsNothing) {
    struct Case {
        const char* name;
        std::function<void()> end;
    };
    const Case cases[] = {
        {"closed", [this] { client->close(); }},
        {"destroyed", [this] { client.reset(); }},
    };
    for (const Case& c : cases) {
        std::string atServer;
        {
            const SocketIoPeer server([&](const Line& line) {
                line.welcome();
                line.say(R"(42["end",""])");
                line.say(R"(42["news","too late"])");
                atServer = line.hear();
                line.hear();
            });
            heard.clear();
            client->on("end", [&](const std::string&) {
                client->emit("logout", "{}");
                c.end();
                heard += "ended ";
            });
            connect(server.url());
            EXPECT_TRUE(hears("ended ")) << c.name;
        }
        if (client) client->pump();
        EXPECT_EQ(heard, "connected ended ") << c.name;
        EXPECT_EQ(atServer, R"(42["logout","{}"])") << c.name;
    }
}

/// For "localhost", signed by itself, in one file with its key.
void writeCertificate(const std::string& path) {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), &EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), &X509_free);
    X509* const x = certificate.get();
    X509_set_version(x, X509_VERSION_3);
    X509_gmtime_adj(X509_getm_notBefore(x), -3600);
    X509_gmtime_adj(X509_getm_notAfter(x), 3600);
    X509_set_pubkey(x, key.get());
    X509_NAME_add_entry_by_txt(X509_get_subject_name(x), "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
    X509_set_issuer_name(x, X509_get_subject_name(x));
    const std::unique_ptr<X509_EXTENSION, decltype(&X509_EXTENSION_free)> name(
        X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost"), &X509_EXTENSION_free);
    X509_add_ext(x, name.get(), -1);
    X509_sign(x, key.get(), EVP_sha256());

    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(std::fopen(path.c_str(), "w"), &std::fclose);
    PEM_write_X509(file.get(), x);
    PEM_write_PrivateKey(file.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
}

TEST_F(SocketIo, OnlyAServerThatProvesItsNameIsTrusted) {
    const std::string certificate = testing::TempDir() + "server.pem";
    writeCertificate(certificate);
    struct Case {
        const char* name;
        std::string trusted;
        const char* host;
        const char* heard;
    };
    const Case cases[] = {
        {"its certificate", certificate, "localhost", "connected "},
        {"another one's", certificate, "127.0.0.1", "failed "},
        {"one that nobody knows", "/dev/null", "localhost", "failed "},
    };
    for (const Case& c : cases) {
        ::setenv("SSL_CERT_FILE", c.trusted.c_str(), 1);
        const SocketIoPeer server(
            [](const Line& line) {
                line.welcome();
                line.hear();
            },
            certificate);
        heard.clear();
        connect(std::string("wss://") + c.host + ":" + server.port());
        EXPECT_TRUE(hears(c.heard)) << c.name << ": " << heard;
        client->close();
    }
    ::unsetenv("SSL_CERT_FILE");
}

}  // namespace
}  // namespace pelk
