#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <typeindex>
#include <vector>

#include "engine/core/game.h"
#include "foundation/type_name.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Halvane {

/// A registry of live objects, by the class that the caller names and then by id. It owns none of them, and lives as
/// long as the game. Every class below TBase names its direct base as `Super`.
template <class TBase>
class InstanceDepot {
public:
    /// In the place of an earlier one of that id.
    template <class T>
    static void Add(int32_t id, T* instance) {
        Shelf* shelf = ShelfOf(typeid(T));
        if (!shelf) shelf = &Shelves().emplace_back(Shelf{typeid(T), Foundation::TypeName<T>(), Ancestors<T>(), {}});
        shelf->Instances[id] = instance;
    }

    /// False only when nothing at all is filed under T.
    template <class T>
    static bool Remove(int32_t id) {
        Shelf* shelf = ShelfOf(typeid(T));
        if (!shelf) return false;
        shelf->Instances.erase(id);
        return !shelf->Instances.empty() || Clear<T>();
    }

    template <class T>
    static bool Clear() {
        return std::erase_if(Shelves(), [](const Shelf& shelf) { return shelf.Class == typeid(T); }) > 0;
    }

    /// What is filed under exactly T.
    template <class T>
    static T* GetValue(int32_t id) {
        const Shelf* shelf = ShelfOf(typeid(T));
        return shelf && shelf->Has(id) ? shelf->template As<T>(id) : nullptr;
    }

    /// The nearest base class that has the id decides.
    template <class T>
    static T* GetValueInBaseType(int32_t id) {
        for (const auto& ancestor : Ancestors<T>()) {
            if (const Shelf* shelf = ShelfOf(ancestor); shelf && shelf->Has(id)) return shelf->template As<T>(id);
        }
        return nullptr;
    }

    /// Never what is filed under T itself.
    template <class T>
    static T* GetValueInDerivedType(int32_t id) {
        for (const Shelf& shelf : Shelves()) {
            if (shelf.IsBelow(typeid(T)) && shelf.Has(id)) return shelf.template As<T>(id);
        }
        return nullptr;
    }

    /// None when nothing is filed under T.
    template <class T>
    static std::optional<std::vector<T*>> GetValues() {
        const Shelf* shelf = ShelfOf(typeid(T));
        if (!shelf) return std::nullopt;
        std::vector<T*> values;
        shelf->AppendTo(values);
        return values;
    }

    template <class T>
    static std::vector<T*> GetValuesInDerivedType() {
        std::vector<T*> values;
        for (const Shelf& shelf : Shelves()) {
            if (shelf.IsBelow(typeid(T))) shelf.AppendTo(values);
        }
        return values;
    }

    /// Logs everything, as errors.
    static void ShowDepotInfo() {
        for (const Shelf& shelf : Shelves()) {
            for (const auto& [id, instance] : shelf.Instances) {
                Framework::DebugLogger::LogError("Type: {0}, Obj: {1}, ID: {2}", shelf.Name,
                                                 instance ? instance->Object().Name() : "null", id);
            }
        }
    }

private:
    struct Shelf {
        std::type_index Class;
        std::string Name;
        std::vector<std::type_index> Bases;
        std::map<int32_t, Engine::Ref<TBase>> Instances;

        bool IsBelow(std::type_index base) const { return std::ranges::find(Bases, base) != Bases.end(); }
        bool Has(int32_t id) const { return Instances.contains(id); }
        template <class T>
        T* As(int32_t id) const {
            return dynamic_cast<T*>(Instances.at(id).Get());
        }
        template <class T>
        void AppendTo(std::vector<T*>& values) const {
            for (const auto& [id, instance] : Instances) {
                if (T* value = dynamic_cast<T*>(instance.Get())) values.push_back(value);
            }
        }
    };

    /// Nearest first.
    template <class T>
    static std::vector<std::type_index> Ancestors() {
        if constexpr (std::is_same_v<T, TBase>) {
            return {};
        } else {
            auto ancestors = Ancestors<typename T::Super>();
            ancestors.insert(ancestors.begin(), typeid(typename T::Super));
            return ancestors;
        }
    }

    static std::vector<Shelf>& Shelves() { return Engine::Game::Current().System<std::vector<Shelf>>(); }

    static Shelf* ShelfOf(std::type_index type) {
        auto& shelves = Shelves();
        const auto found = std::ranges::find(shelves, type, &Shelf::Class);
        return found == shelves.end() ? nullptr : &*found;
    }
};

}  // namespace Tavro::Gameplay::Halvane
