/*
 * Queues time-stamped lines under one lock and lets a background thread append them in batches.
 * Log puts a pooled entry in the queue and starts the thread when none runs; the thread swaps the
 * whole queue out, writes it and returns the entries to the pool. Dispose raises the stop flag and
 * waits until the thread has ended.
 */
#include "foundation/log_writer.h"

#include <atomic>
#include <filesystem>
#include <fstream>

#include "foundation/clock.h"
#include "foundation/object_pool.h"

namespace Tavro::Foundation {

namespace {

constexpr auto WriteInterval = std::chrono::seconds(1);
constexpr size_t MostWithoutFile = 10'000;

std::string MakeFileName() {
    static std::atomic<int> serialNumber = 0;
    return "Log" + Clock::Current().Now().ToString("yyyyMMddHHmmss(") + std::to_string(++serialNumber) + ").log";
}

}  // namespace

LogWriter::LogWriter(std::string file) : _logFile(file.empty() ? MakeFileName() : std::move(file)) {}

void LogWriter::Log(std::string_view message) {
    const std::lock_guard guard(_lock);
    auto entry = ObjectPool<Entry>::Spawn();
    entry->Message = message;
    entry->LogTime = Clock::Current().Now();
    // While the file can't be opened the queue is bounded: at 10,000 entries the oldest goes
    // first.
    if (_fileIsMissing && _logQueue.size() >= MostWithoutFile) _logQueue.pop_front();
    _logQueue.push_back(std::move(entry));
    if (_logQueue.size() == 1) _wake.notify_all();
    if (!_isRunning) {
        _isRunning = true;
        _isStopping = false;
        // Run ends only after Dispose has moved the old thread object out, so this doesn't
        // overwrite a joinable thread, which would terminate the program.
        _writeThread = std::thread(&LogWriter::Run, this);
    }
}

void LogWriter::Dispose() {
    std::thread writer;
    {
        const std::lock_guard guard(_lock);
        _isStopping = true;
        // Moved out under the lock but joined outside it, as the writer needs the lock to finish.
        writer = std::move(_writeThread);
    }
    _wake.notify_all();
    if (writer.joinable()) writer.join();
}

void LogWriter::Run() {
    std::unique_lock guard(_lock);
    // It ends only with an empty queue, decided under the lock: a line that comes later starts a new thread.
    while (!_isStopping || !_logQueue.empty()) {
        _wake.wait(guard, [this] { return _isStopping || !_logQueue.empty(); });
        // Gathers a second's lines into one opening of the file; a stop cuts the wait short.
        _wake.wait_for(guard, WriteInterval, [this] { return _isStopping; });
        guard.unlock();
        const bool written = WriteWaiting();
        guard.lock();
        _fileIsMissing = !written;
        // Without a file the queue would never empty, and Dispose would wait forever.
        if (!written && _isStopping) GiveBack(_logQueue);
    }
    _isRunning = false;
}

void LogWriter::MakeRoom() const {
    std::error_code error;
    if (std::filesystem::file_size(_logFile, error) < LargestFile || error) return;
    const auto old = [this](int number) { return _logFile + (number == 0 ? "" : "." + std::to_string(number)); };
    // Starts with the oldest so that nothing is overwritten too early: .2 becomes .3, .1 becomes
    // .2, then the file becomes .1.
    for (int number = OldFiles; number > 0; --number)
        std::filesystem::rename(old(number - 1), old(number), error);
}

bool LogWriter::WriteWaiting() {
    std::error_code ignored;  // without its folder the file doesn't open
    std::filesystem::create_directories(std::filesystem::path(_logFile).parent_path(), ignored);
    MakeRoom();
    std::ofstream file(_logFile, std::ios::binary | std::ios::app);
    if (!file) return false;
    Entries waiting;
    {
        const std::lock_guard guard(_lock);
        waiting.swap(_logQueue);
    }
    for (const auto& entry : waiting)
        file << entry->LogTime.ToString("[yyyy:MM:dd:HH:mm:ss]") << ", " << entry->Message << '\n';
    file.close();
    GiveBack(waiting);
    return true;
}

void LogWriter::GiveBack(Entries& entries) {
    for (auto& entry : entries)
        ObjectPool<Entry>::Despawn(std::move(entry));
    entries.clear();
}

}  // namespace Tavro::Foundation
