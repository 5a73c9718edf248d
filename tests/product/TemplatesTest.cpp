/*
 * Runs the template check over the application's content and joins its errors into one text, so
 * that a failure prints them all at once.
 */
#include <filesystem>

#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/template/Templates.h"

namespace {

TEST(ContentTemplates, NameOnlyWhatThereIs) {
  const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "content-templates";
  Engine::Application::Start({.DataFolder = folder});
  std::string all;
  for (const std::string& error : Engine::Templates::Check()) all += error + "\n";
  EXPECT_EQ(all, "");
  std::filesystem::remove_all(folder);
}

}  // namespace
