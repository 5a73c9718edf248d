/*
 * Takes bug reports from a web form and keeps them with the world's saved state. The texts go into
 * BugReports, the attachments into a numbered folder on disk. HandleBugReport checks the form
 * first, then writes the files, and adds the report last, so a rejected or failed one is not
 * listed.
 */
#include <fstream>

#include "server/base/Text.h"
#include "server/game/Form.h"
#include "server/game/Game.h"

namespace Server {

namespace {

// The list only grows here, so a report's number is its position counted from 1.
struct BugReports {
  std::vector<Json> Reports;

  SAVED_FIELDS(BugReports, Reports)
};

// Writes the attachments to bug-reports/<number> beside the world file.
void SaveBugReportFiles(const Game& game, std::size_t number, const Form& form) {
  // Without a world file the attachments are dropped, but the report itself is still kept.
  if (game.Options.WorldFile.empty()) return;
  const auto folder = game.Options.WorldFile.parent_path() / "bug-reports" / std::to_string(number);
  std::filesystem::create_directories(folder);
  for (const std::string name : {"log_data.zip", "screenshot.png"}) {
    const auto content = form.find("files/" + name);
    if (content == form.end()) continue;
    // The flush makes a write error show in this condition; otherwise it might appear only when
    // the stream is closed.
    if (!(std::ofstream(folder / name, std::ios::binary) << content->second << std::flush))
      throw Refusal("Cannot store " + name);
  }
}

// A POST stores the report in its form. A GET lists the stored reports.
HttpResponse HandleBugReport(Game& game, const HttpRequest& request) {
  auto& reports = game.World.State<BugReports>().Reports;
  if (request.Method != "POST") return {200, "application/json", Json(reports).dump(2)};

  Form form = ReadMultipartForm(request);
  if (form["title"].empty()) return {400, "text/plain", "A report needs a title"};
  // An unknown token gives player 0.
  const Player* player = game.FindByToken(form["token"]);  // a report may be written before the login
  Json report = {{"number", reports.size() + 1}, {"player", player ? player->Id : 0}};
  for (const char* field : {"reporter", "title", "description", "priority"}) {
    // JSON text must be valid UTF-8, or dump would fail when the reports are listed. A missing
    // field is stored as empty text.
    if (!IsValidUtf8(form[field])) return {400, "text/plain", "The form is not valid UTF-8"};
    report[field] = form[field];
  }
  // If this throws, the number stays free and the next report uses the same folder.
  SaveBugReportFiles(game, reports.size() + 1, form);
  reports.push_back(std::move(report));
  return {200, "application/json", R"({"status":"ok"})"};
}

const FeatureRegistration BugReportsFeature({.Name = "bug reports",
                                             .HttpRoutes = {{"/client/createjira/", HandleBugReport}}});

}  // namespace

}  // namespace Server
