/*
 * Makes the lasting pools when the helper is first used, and adds listeners to the factory's
 * events or takes them off, with AddOrRemove making the choice for the four setters.
 */
#include "assets/resource_system/resource_factory_helper.h"

namespace Tavro::Gameplay::Core::ResourceSystem {

namespace {

template <class Event, class Callback>
void AddOrRemove(Event& event, const Callback& callback, bool isAdd) {
    if (isAdd) {
        event.Add(callback);
    } else {
        event.Remove(callback);
    }
}

}  // namespace

void ResourceFactoryHelper::Initial() {
    // Has to come first: it fills the table that GetPoolName reads. Without it the calls below
    // would ask for pools with an empty name.
    SingletonResourceFactoryHelper::Initial();
    // PoolType::Scene gets no pool here. Its asset pool is made by the first load into it.
    CreateAssetPool(PoolType::KeepAcrossScenes);
    CreateInstancePoolIsKeepAcrossScenes(PoolType::KeepAcrossScenes);
}

void ResourceFactoryHelper::SetCallbackOnAfterSpawnAsset(const AssetCallback& callback, bool isAdd) {
    AddOrRemove(ResourceFactory().OnAfterSpawnAssetCallback, callback, isAdd);
}

void ResourceFactoryHelper::SetCallbackOnAfterSpawnInstance(const InstanceCallback& callback, bool isAdd) {
    AddOrRemove(ResourceFactory().OnAfterSpawnInstanceCallback, callback, isAdd);
}

void ResourceFactoryHelper::SetCallbackOnAfterAsyncSpawnAsset(const AssetCallback& callback, bool isAdd) {
    AddOrRemove(ResourceFactory().OnAfterAsyncSpawnAssetCallback, callback, isAdd);
}

void ResourceFactoryHelper::SetCallbackOnAfterAsyncSpawnInstance(const InstanceCallback& callback, bool isAdd) {
    AddOrRemove(ResourceFactory().OnAfterAsyncSpawnInstanceCallback, callback, isAdd);
}

}  // namespace Tavro::Gameplay::Core::ResourceSystem
