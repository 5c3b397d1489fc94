// The audio service's banks.

#include "assets/loading/asset_manager.h"
#include "engine/content/text_asset.h"
#include "media/audio/audio_manager.h"

namespace Tavro::Framework {

using Engine::SoundResult;
using Engine::SoundSystem;

namespace {

const std::string BankFolder = "sound/";
const std::string BankExtension = ".bank", BankAssetExtension = ".bytes";
constexpr int NonBlocking = 1, DecompressSamples = 2;

/// The name that a bank is counted under. ".strings" belongs to it.
std::string BankKey(const std::string& bankName) {
    for (const std::string& extension : {BankExtension, BankAssetExtension}) {
        if (bankName.ends_with(extension)) return bankName.substr(0, bankName.size() - extension.size());
    }
    return bankName;
}

std::string BankAssetPath(const std::string& bankName) { return BankFolder + BankKey(bankName) + BankAssetExtension; }

}  // namespace

std::string AudioManager::GetBankPath(const std::string& bankName) {
    return BankFolder + BankKey(bankName) + BankExtension;
}

int AudioManager::ConvertLoadFlags(BankLoadingType loadType) {
    switch (loadType) {
        case BankLoadingType::DECOMPRESS: return DecompressSamples;
        case BankLoadingType::NONBLOCK: return NonBlocking;
        case BankLoadingType::NONBLOCK_DECOMPRESS: return NonBlocking | DecompressSamples;
        default: return 0;
    }
}

const LoadedBank* AudioManager::FindBank(const std::string& bankName) const {
    const auto found = _loadedBanks.find(BankKey(bankName));
    return found == _loadedBanks.end() ? nullptr : &found->second;
}

void AudioManager::LoadBank(const std::string& bankName, bool loadSamples, BankLoadingType loadType) {
    const int flags = ConvertLoadFlags(loadType);
    const std::filesystem::path file = Engine::Game::Current().Content.Locate(GetBankPath(bankName));
    const LoadedBank loading{SoundSystem::Current().LoadBank(file.string(), /*wait=*/!(flags & NonBlocking))};
    StartRoutine(AwaitBank(BankKey(bankName), loadSamples || (flags & DecompressSamples), loading, false));
}

AsyncAssetHandle AudioManager::LoadBankAssetAsync(const std::string& bankName, bool loadSamples,
                                                  const std::string& poolName) {
    const auto onLoadBankAssetFinish = [this, key = BankKey(bankName),
                                        loadSamples](Engine::Asset<Engine::TextAsset> copy) {
        if (copy)
            StartRoutine(
                AwaitBank(key, loadSamples, {SoundSystem::Current().LoadBank(copy->Bytes(), /*wait=*/false)}, true));
    };
    return AssetManager::GetAssetAsync<Engine::TextAsset>(BankAssetPath(bankName), poolName,
                                                          {this, onLoadBankAssetFinish});
}

void AudioManager::UnloadBankAsset(const std::string& bankName, const std::string& poolName) {
    if (!poolName.empty()) AssetManager::Remove(BankAssetPath(bankName), poolName);
}

Engine::Routine AudioManager::AwaitBank(std::string bankName, bool loadSamples, LoadedBank loadedBank,
                                        bool isFromAssetPool) {
    while (loadedBank.Bank->State == Engine::SoundBankState::Loading)
        co_await Engine::NextFrame();
    OnLoadBankFinished(loadedBank.Bank->Result, bankName, loadSamples, loadedBank, isFromAssetPool);
}

void AudioManager::OnLoadBankFinished(SoundResult result, const std::string& bankName, bool preloadSampleData,
                                      LoadedBank loadedBank, bool isFromAssetPool) {
    if (result == SoundResult::AlreadyLoaded) {
        loadedBank.RefCount = 1;  // of whoever loaded it past this service
        ++_loadedBanks.try_emplace(bankName, loadedBank).first->second.RefCount;
        DebugLogger::LogWarning("bank:/{0} has already been loaded.", bankName);
    } else if (result == SoundResult::Ok) {
        loadedBank.RefCount = 1;
        loadedBank.IsFromAssetPool = isFromAssetPool;
        _loadedBanks.try_emplace(bankName, loadedBank);
        if (preloadSampleData) SoundSystem::Current().LoadSamples(*loadedBank.Bank);
    } else if (!isFromAssetPool) {
        LoadBankAssetAsync(bankName, preloadSampleData);
    } else {
        DebugLogger::LogError("AudioManager could not load bank '{0}' : {1} : {2}", bankName, result, Explain(result));
    }
}

void AudioManager::UnloadBank(const std::string& bankName) {
    const auto entry = _loadedBanks.find(BankKey(bankName));
    if (entry == _loadedBanks.end() || --entry->second.RefCount > 0) return;
    SoundSystem::Current().Unload(entry->second.Bank);
    if (entry->second.IsFromAssetPool) UnloadBankAsset(bankName);
    _loadedBanks.erase(entry);
}

}  // namespace Tavro::Framework
