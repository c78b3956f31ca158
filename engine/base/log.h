// One line a message on standard error. What nobody caught is also kept in a file, by the app.
#pragma once
#include <string_view>

namespace engine {

void logInfo(std::string_view text);
void logWarning(std::string_view text);
void logError(std::string_view text);
// Once for each text and run: missing pictures, unknown animations and the like.
void logOnce(std::string_view text);
// Tests count what was complained about; the last warning or error.
int logComplaints();
std::string_view lastComplaint();

}  // namespace engine
