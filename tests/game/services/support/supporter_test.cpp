#include "engine/base/json_tree.h"
#include "game/core/game_config.h"
#include "game/services/cloud/application_client.h"
#include "game/services/support/supporter_client.h"
#include "tests/support/stage.h"
#include "workshop/serve/home_server.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class Support : public testing::Test {
protected:
    Support() { GameConfig::Reset(); }

    static ISupporterClient& Client() { return ApplicationClient::Get<ISupporterClient>(); }
    template<class T> T AnswerTo(std::function<void(Callback<const T&>, Callback<>)> call) {
        std::optional<T> answer;
        call({ForEver(), [&](const T& told) { answer = told; }}, {ForEver(), [] { FAIL(); }});
        EXPECT_TRUE(stage.RunUntil([&] { return answer.has_value(); }));
        return answer.value_or(T());
    }
    GetUserInformationResponse Known() {
        return AnswerTo<GetUserInformationResponse>(
            [](auto done, auto failed) { Client().GetUserInformation(done, failed); });
    }

    TemporaryFolder folder;
    HomeServer server{folder / "home.db"};
    Stage stage{"", {.data = (server.ConfigurePlayer(folder), folder)}};
};

}

TEST_F(Support, SendsAMessageWithItsSenderAndGame) {
    SendFeedbackRequest request;
    request.feedback.type = int(FeedbackType::Bug);
    request.feedback.email = "mai@home.org";
    const auto send = [&](const std::string& text) {
        request.feedback.content = text;
        return AnswerTo<SendFeedbackResponse>(
            [&](auto done, auto failed) { Client().SendFeedback(request, done, failed); });
    };
    const SendFeedbackResponse sent = send("Ơi!");
    EXPECT_TRUE(sent.success);
    EXPECT_EQ(sent.id, "1");
    const Json body = Json::parse(server.web.Requests().back().body);
    EXPECT_EQ(body, (Json{{"feedback",
                           {{"userId", stage.app.device.id},
                            {"type", 1},
                            {"gamePackageId", "turnsong"},
                            {"email", "mai@home.org"},
                            {"content", "Ơi!"}}}}));
    const SendFeedbackResponse refused = send(std::string(2001, 'x'));
    EXPECT_FALSE(refused.success);
    EXPECT_NE(refused.message, "");
    server.web.Serve("/supporter/feedback", {.status = 400, .body = R"({"success": true, "message": "No!"})"});
    EXPECT_FALSE(send("").success);
    EXPECT_EQ(send("").message, "No!") << "the reason counts even with an error status";
}

TEST_F(Support, KnowsAnEmailAddressUntilThePlayerUnsubscribes) {
    EXPECT_EQ(Known().email, "");
    FollowUsRequest request;
    const auto follow = [&](const std::string& email) {
        request.email = email;
        return AnswerTo<FollowUsResponse>([&](auto done, auto failed) { Client().FollowUs(request, done, failed); });
    };
    EXPECT_FALSE(follow("nobody").success);
    EXPECT_TRUE(follow("mai@home.org").subscribed);
    EXPECT_EQ(Known().email, "mai@home.org");
    EXPECT_EQ(server.web.Requests().back().query,
              "os=android&deviceId=" + stage.app.device.id + "&gamePackageId=turnsong");
    const auto subscribe = [&] {
        return AnswerTo<GeneralResponse>([](auto done, auto failed) { Client().Subscribe(done, failed); }).success;
    };
    EXPECT_TRUE(subscribe());
    EXPECT_TRUE(AnswerTo<GeneralResponse>([](auto done, auto failed) { Client().Unsubscribe(done, failed); }).success);
    EXPECT_EQ(Known().email, "");
    EXPECT_FALSE(Known().subscribed);
    EXPECT_FALSE(subscribe()) << "there is no email address any more";
}

}
