#include "quarlo/startup/CrashHandler.h"

#include "pelk/Platform.h"
#include "pelk/base/guard.h"
#include "pelk/base/trace.h"
#include "pelk/net/url.h"
#include "quarlo/base/strings.h"
#include "quarlo/config/Config.h"
#include "quarlo/device/System.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"

#include <algorithm>

namespace quarlo {
namespace {

constinit const Logger crashHandlerLog(CrashHandler::kClassName);

void post(const std::string& endpoint, const std::string& report) {
    const std::string url = endpoint + "?platform=" + pelk::urlEncode(system().getPlatform()) +
                            "&server=" + pelk::urlEncode(config().game.server.url) +
                            "&version=" + pelk::urlEncode(system().getAppVersionCode());
    crashHandlerLog.info("Posting crash information:", report);
    pelk::platform().http.send(
        {.url = url, .body = report, .post = true}, [](const pelk::HttpResponse& response) {
            crashHandlerLog.info("Crash server response:", response.status, response.body);
        });
}

void tellDevelopers(const std::string& report) {
    const Config::CrashReports& settings = config().crashReports;
    const pelk::Platform& platform = pelk::platform();
    if (!settings.url.empty()) {
        post(settings.url, report);
    } else if (platform.outside.mail->available()) {
        platform.outside.mail->compose(settings.supportAddress, tr("GAME_CRASH_REPORT_TITLE", "Crash Report"),
                                       report);
    } else if (platform.device.showMessage) {
        platform.device.showMessage(
            tr("GAME_CRASH_DIALOG_TITLE", "Crash Report. Send this to the developers."), report, "OK");
    }
}

/// Of the calls that led to the error.
std::vector<std::string> linesOf(const std::string& trace) {
    constexpr std::size_t own = 3;  // a heading, and who noted the trace
    std::vector<std::string> lines;
    for (const std::string& line : explode(trimRight(trace), "\n")) lines.push_back(trim(line));
    lines.erase(lines.begin(), lines.begin() + static_cast<std::ptrdiff_t>(std::min(own, lines.size())));
    return lines;
}

}  // namespace

CrashHandler::CrashHandler() {
    pelk::setErrorSink([this](const std::exception_ptr& error) { report(error); });
}

CrashHandler::~CrashHandler() { pelk::setErrorSink({}); }

void CrashHandler::report(const std::exception_ptr& error) {
    const std::string message = pelk::describe(error), trace = pelk::traceOf(error);
    const std::string report = message + '\n' + trace;
    if (!_told.insert(report).second) return;

    crashHandlerLog.error(report);
    if (system().isMobilePlatform()) tellDevelopers(report);

    pelk::CrashReporter& reporter = *pelk::platform().outside.crashReporter;
    if (!reporter.available()) return;
    crashHandlerLog.info("Submitting to crashlytics...");
    reporter.report("Script Crash", message, linesOf(trace));
    crashHandlerLog.info("Done!");
}

}  // namespace quarlo
