#pragma once

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>

#include "foundation/date_time.h"

namespace Tavro::Foundation {

/// Appends time-stamped lines to a file, at most once a second, on a thread of its own that the first line starts.
/// Logging never waits for the file and never fails. Safe from any thread. A full file becomes "<name>.1", that one
/// "<name>.2", and the oldest goes.
class LogWriter {
public:
    /// Without a name the file is called after the time and stands in the working folder.
    explicit LogWriter(std::string file = {});
    static constexpr uintmax_t LargestFile = 4 << 20;
    static constexpr int OldFiles = 3;
    ~LogWriter() { Dispose(); }
    LogWriter(const LogWriter&) = delete;

    void Log(std::string_view message);

    /// Returns once every line logged before is in the file.
    void Dispose();

    const std::string& FileName() const { return _logFile; }

private:
    struct Entry {
        std::string Message;
        DateTime LogTime;
    };
    using Entries = std::deque<std::unique_ptr<Entry>>;

    void Run();
    void MakeRoom() const;
    /// False when the file can't be opened: what waits then stays.
    bool WriteWaiting();
    static void GiveBack(Entries& entries);

    std::string _logFile;
    std::mutex _lock;
    std::condition_variable _wake;
    Entries _logQueue;
    bool _isRunning = false;
    bool _isStopping = false;
    bool _fileIsMissing = false;
    std::thread _writeThread;
};

}  // namespace Tavro::Foundation
