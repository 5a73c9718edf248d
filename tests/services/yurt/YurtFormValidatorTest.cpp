/*
 * Pins down what the form checks accept and, when several rules are broken, which message comes
 * first. VerdictOn reduces a result to one string, so a case is a single comparison.
 */
#include <gtest/gtest.h>

#include "services/yurt/model/YurtFormValidator.h"

namespace Halvik {
namespace {

template <class T>
std::string VerdictOn(const T& data) {
  // A valid result has "valid" put before its message, so a stray message on it would fail the
  // comparison. An empty verdict means invalid without a message.
  const YurtValidation validation = YurtFormValidator::Validate(data);
  return validation.IsValid ? "valid" + validation.Message : validation.Message;
}

TEST(YurtFormValidatorTest, ChecksTheWholeEmailAddress) {
  for (const char* email : {"a@b.pl", "First.Last+tag_1%@mail-1.example.com"}) {
    EXPECT_EQ(VerdictOn(ResetPasswordData{email}), "valid") << email;
  }
  // The whole text must match: a trailing newline, a second @ or a one-letter ending is enough to
  // refuse it.
  for (const char* email : {"", "a@b.p", "a b@c.pl", "a@b", "@b.pl", "a@b@c.pl", "a@b.pl\n", "ż@b.pl", "\xFF@b.pl"}) {
    EXPECT_EQ(VerdictOn(ResetPasswordData{email}), "T_YURT_EMAIL_REQUIRED") << email;
  }
}

TEST(YurtFormValidatorTest, ReportsTheFirstBrokenPasswordRule) {
  // Length is counted in characters: five are refused even when they take six bytes, and the six
  // of "Abcd1-" pass. A newline breaks the length rule too, even among eight characters.
  const std::pair<const char*, const char*> cases[] = {
      {"", "T_YURT_PASSWORD_REQUIRED"},
      {"aB1!x", "T_YURT_PASSWORD_LENGTH_NOT_MET"},
      {"aB1!ż", "T_YURT_PASSWORD_LENGTH_NOT_MET"},  // six bytes
      {"aB1\n!xy", "T_YURT_PASSWORD_LENGTH_NOT_MET"},
      {"ABCDE1!", "T_YURT_PASSWORD_NOT_CONTAINS_LOWER"},
      {"abcde1!", "T_YURT_PASSWORD_NOT_CONTAINS_UPPER"},
      {"Abcdef!", "T_YURT_PASSWORD_NOT_CONTAINS_NUMBER"},
      {"Abcde1#", "T_YURT_PASSWORD_NOT_CONTAINS_SPECIAL"},
      {"Abcd1-", "valid"},
  };
  for (const auto& [password, verdict] : cases) {
    EXPECT_EQ(VerdictOn(PassedNewPasswordData{password, password, "1"}), verdict) << password;
  }
  EXPECT_EQ(VerdictOn(PassedNewPasswordData{"Abcd1-", "Abcd1-", ""}), "T_YURT_CODE_REQUIRED");
}

TEST(YurtFormValidatorTest, ChecksRegistrationInTheOrderOfTheForm) {
  YurtRegisterViaForm data;
  // The weak password stays unreported: first the missing email is named, then the differing
  // passwords.
  data.Password = "weak";
  EXPECT_EQ(VerdictOn(data), "T_YURT_EMAIL_REQUIRED");
  data.Email = "a@b.pl";
  EXPECT_EQ(VerdictOn(data), "T_YURT_PASSWORDS_DIFFERENT");
  data.Password = data.ConfirmPassword = "Abcd1-";
  EXPECT_EQ(VerdictOn(data), "T_YURT_ACCEPT_TERMS");
  data.AcceptTerms = true;
  EXPECT_EQ(VerdictOn(data), "valid");
  EXPECT_EQ(VerdictOn(YurtRegisterViaFb()), "");
}

TEST(YurtFormValidatorTest, LoginAcceptsAnyPassword) {
  YurtLoginViaForm data;
  data.Email = "a@b.pl";
  EXPECT_EQ(VerdictOn(data), "T_YURT_PASSWORD_REQUIRED");
  data.Password = "x";
  EXPECT_EQ(VerdictOn(data), "valid");
  EXPECT_EQ(VerdictOn(YurtLoginViaGmail()), "");
}

}  // namespace
}  // namespace Halvik
