/*
 * Checks the exact JSON text of a logged message, the masking of secret values in JSON that may be
 * cut short, and a server clock that keeps its pace when the device's clock is changed. The
 * expected texts are compared as whole strings, so field order and spacing count as much as the
 * values.
 */
#include "engine/math/Saturated.h"
#include "framework/net/AnalyticsParameters.h"
#include "framework/net/ConnectionDebugger.h"
#include "tests/framework/net/NetFixture.h"

namespace Halvik {
namespace {

using NetworkMessageTest = CoreTest;

TEST_F(NetworkMessageTest, SerializesParametersInOrderWithTheTaskLast) {
  AnalyticsParameters analytics;
  analytics.StartDuration.Set(1234);
  struct Sample : LoggedMessage {
    Sample() : LoggedMessage("a/b") {
      // The quote and the non-ASCII letter never reach the output, because the later "text"
      // replaces this value in place: "text":"new" stands where this field was added, not at the
      // end.
      Add("text", "q\"ż");
      Add("whole", 2.0f);
      Add("big", std::uint64_t(18446744073709551615u));
      // An optional without a value and the empty name below both leave no field in the JSON, only
      // a log line.
      Add("none", std::optional<std::string>());
      Add("yes", true);
      // False is written as 0 by AddFlag but left out entirely by AddIfSet.
      AddFlag("flag", false);
      AddIfSet("unset", false);
      AddDigits("digits", 42);
      AddList("list", std::vector<int>{1, -2});
      AddList("empty", std::vector<int>{});
      Add("", 1);
      Add("text", "new");
    }
  } message;
  analytics.AddToMessage(message);
  // A repeated call must not repeat the field: launch_time is expected once, still ahead of the
  // task.
  analytics.AddToMessage(message);
  WebSocketMessage sent = message.Get();
  EXPECT_EQ(sent.Name, "logged/a/b");
  EXPECT_EQ(sent.Bytes, "{\"req_id\":" + std::to_string(message.Id) +
                            ",\"platform\":\"android\",\"text\":\"new\",\"whole\":2.0,\"big\":18446744073709551615,"
                            "\"yes\":true,\"flag\":0,\"digits\":\"42\",\"list\":\"1,-2\",\"empty\":\"\","
                            "\"launch_time\":1234,\"task\":\"logged/a/b\"}");
  // Ids are consecutive, so no other message may be created between the two.
  EXPECT_EQ(NoOpMessage().Id, message.Id + 1);
  std::string log = Logged();
  EXPECT_NE(log.find("empty param none addition in a/b"), std::string::npos) << log;
  EXPECT_NE(log.find("empty param addition in a/b"), std::string::npos) << log;
}

TEST_F(NetworkMessageTest, MasksSecretsInAnyFormatting) {
  struct Case {
    std::string_view Json;
    std::string_view Masked;
  };
  // A key that merely resembles a secret one keeps its value, as "tokens" and "rate_tkn" do, and
  // so does quoted text inside another value. Input that breaks off still gets a complete mask:
  // "cut of becomes "***".
  for (const Case& with : {
           Case{R"({"token":"abc","x":1})", R"({"token":"***","x":1})"},
           Case{R"({"fb_tkn" : "a\"b,c" ,"ntoken":17})", R"({"fb_tkn" : "***" ,"ntoken":"***"})"},
           Case{R"({"x":"token","y":"\"token\":5"})", R"({"x":"token","y":"\"token\":5"})"},
           Case{R"({"s_tkn":"cut of)", R"({"s_tkn":"***")"},
           Case{R"({"tokens":"1","a":{"fb_tkn_auth":null}})", R"({"tokens":"1","a":{"fb_tkn_auth":"***"}})"},
           Case{R"({"yurt_token":"a","joining_token":"b","shop_auth":"c","rate_tkn":true})",
                R"({"yurt_token":"***","joining_token":"***","shop_auth":"***","rate_tkn":true})"},
           Case{R"({"code":"https://example.com/?token=a","email":"ala@example.com","cc":"PL"})",
                R"({"code":"***","email":"***","cc":"PL"})"},
           Case{R"({"token":)", R"({"token":"***")"},
           Case{"", ""},
       }) {
    EXPECT_EQ(MaskSecrets(with.Json), with.Masked);
  }
}

TEST_F(NetworkMessageTest, ServerTimeIgnoresDeviceClockChanges) {
  Connection::Model::ServerTimestamp clock;
  EXPECT_EQ(clock.GetCurrentTimestamp(), Clock->GetUnixTimeSeconds());
  clock.Update(5000);
  // Only the elapsed 2.5 s may count: 5000 s is 5,000,000 ms, plus 2,500 gives 5,002,500. The jump
  // of the device clock to 1 has no effect until Clear, after which that clock is used again.
  Clock->Step(2.5);
  Clock->SetUnixTime(1);
  EXPECT_EQ(clock.GetCurrentTimestampMilliseconds(), 5'002'500);
  // Turning this many seconds into milliseconds would overflow, so the result stops at the largest
  // number.
  clock.Update(INT64_MAX);
  EXPECT_EQ(clock.GetCurrentTimestampMilliseconds(), LargestNumber);
  clock.Clear();
  EXPECT_EQ(clock.GetCurrentTimestamp(), 1);
}

}  // namespace
}  // namespace Halvik
