#include "assets/bundles/bundle_download.h"

#include <algorithm>

#include "assets/bundles/bundle_cache.h"
#include "engine/content/workers.h"
#include "engine/core/game.h"
#include "engine/device/http.h"
#include "foundation/files.h"

namespace Tavro::Framework::LoadSystem {

using Engine::Routine;

namespace {

constexpr size_t LargestArchive = 256 << 20;
/// A download has the time of any request, and what its size takes at this speed.
constexpr size_t SlowestBytesPerSecond = 20'000;

/// One bundle on its way. While one of its steps runs on a worker, it is that thread's.
struct Download {
    BundleOrder Order;
    bool IsCached;
    BundleCache Cache{};
    std::string Archive{};
    BundleOperation Result{};

    std::string Version() const { return Order.Crc ? "1" : Order.Hash; }

    void Open() {
        if (IsCached &&
            (Order.Crc ? AssetBundle::CrcOf(Archive) != Order.Crc : AssetBundle::HashOf(Archive) != Order.Hash))
            throw BundleError("It differs from what was announced.");
        Result.Bundle = std::make_shared<AssetBundle>(AssetBundle::Unpack(Archive));
    }

    void TakeFromCache() {
        auto cached = Cache.Read(Order.Name, Version());
        if (!cached) return;
        Archive = std::move(*cached);
        try {
            Open();
        } catch (const BundleError&) {
            Cache.Remove(Order.Name);
        }
    }

    void ReadFromFolder() {
        constexpr std::string_view scheme = "file://";
        const std::string folder = Order.Source.substr(Order.Source.starts_with(scheme) ? scheme.size() : 0);
        auto file = Foundation::ReadFile(folder + Order.Name);
        if (!file) throw BundleError("There is no such file.");
        Archive = std::move(*file);
    }

    void OpenAndKeep() {
        Open();
        if (IsCached && !Cache.Store(Order.Name, Version(), Archive)) throw BundleError("It can't be stored.");
    }

    bool IsOver() const { return Result.Bundle || !Result.Error.empty(); }
};

std::shared_ptr<const Engine::Job> StartStep(const std::shared_ptr<Download>& download, void (Download::*step)()) {
    return Engine::Workers::Current().Start([download, step] {
        try {
            ((*download).*step)();
        } catch (const std::exception& error) {
            download->Result = {.Error = error.what()};
        }
    });
}

Routine FetchFromWeb(std::shared_ptr<Download> download) {
    const BundleOrder& order = download->Order;
    Engine::HttpRequest request;
    request.Address = order.Source + PercentEncoded(order.Name, "./");
    if (order.Bytes > 0) request.LargestAnswer = std::min(order.Bytes, LargestArchive);
    request.TimeOut += std::chrono::seconds(std::min(order.Bytes, LargestArchive) / SlowestBytesPerSecond);
    const auto exchange = Engine::Game::Current().System<Engine::Http>().Send(std::move(request));
    co_await exchange;

    const Engine::HttpAnswer& answer = exchange->Answer();
    if (answer.Failure != Engine::HttpFailure::None) {
        download->Result.Error = "The download failed. " + answer.Error;
    } else if (answer.Code != 200) {
        download->Result.Error = "The server answered " + std::to_string(answer.Code) + ".";
    } else {
        download->Archive = answer.Body;
    }
}

Routine RunDownload(std::shared_ptr<Download> download, std::shared_ptr<BundleOperation> operation) {
    if (download->IsCached) co_await StartStep(download, &Download::TakeFromCache);
    if (!download->IsOver()) {
        const std::string& source = download->Order.Source;
        if (source.starts_with("http://") || source.starts_with("https://")) {
            co_await FetchFromWeb(download);
        } else {
            co_await StartStep(download, &Download::ReadFromFolder);
        }
    }
    if (!download->IsOver()) co_await StartStep(download, &Download::OpenAndKeep);
    *operation = std::move(download->Result);
    operation->Done = true;
}

std::shared_ptr<const BundleOperation> StartDownload(BundleOrder order, bool isCached) {
    const auto operation = std::make_shared<BundleOperation>();
    if (!IsSafeName(order.Name)) {
        *operation = {.Error = "Its name is unsafe.", .Done = true};
    } else if (isCached && order.Hash.empty() && !order.Crc) {
        *operation = {.Error = "There is nothing to check it by.", .Done = true};
    } else {
        Engine::Game::Current().Routines.Start(
            RunDownload(std::make_shared<Download>(Download{std::move(order), isCached}), operation));
    }
    return operation;
}

}  // namespace

std::shared_ptr<const BundleOperation> DownloadCached(BundleOrder order) {
    return StartDownload(std::move(order), /*isCached=*/true);
}

std::shared_ptr<const BundleOperation> DownloadFresh(std::string source, std::string name) {
    return StartDownload({std::move(source), std::move(name)}, /*isCached=*/false);
}

}  // namespace Tavro::Framework::LoadSystem
