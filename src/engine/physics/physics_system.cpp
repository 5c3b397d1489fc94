/*
 * Mirrors enabled colliders and bodies into a Bullet world, steps it and answers ray and sweep
 * queries. A solid collider under a body becomes a part of that body's compound shape; triggers
 * and colliders without a body get an object of their own. Step takes over poses that the game
 * changed, hands velocities and forces to Bullet, simulates, writes poses back and then tells
 * listeners who began or ceased to touch. Queries take over changed poses too, so they needn't
 * wait for a step. The user pointer of an object in the world leads back to its Item, by which
 * contacts and hits find their colliders.
 */
#include "engine/physics/physics_system.h"

#include <btBulletDynamicsCommon.h>

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/game.h"
#include "engine/core/guard.h"
#include "engine/register_types.h"

namespace Tavro::Engine {

namespace {

btVector3 ToBullet(const Vec3& v) { return {v.x, v.y, v.z}; }
btQuaternion ToBullet(const Quat& q) { return {q.x, q.y, q.z, q.w}; }
Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
// The engine's quaternion takes w first, Bullet's takes it last.
Quat FromBullet(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }

// What stands still never meets what stands still.
constexpr int Moving = 1;
constexpr int Standing = 2;

constexpr float Farthest = 10'000;  // beyond it single precision loses what a query meets

btTransform PoseOf(const SceneObject& object, const Vec3& centre) {
    return btTransform(ToBullet(object.Rotation()), ToBullet(object.ToWorld(centre)));
}

}  // namespace

/// One thing in the physics world: a collider by itself, or a body with its solid colliders as one shape.
struct PhysicsSystem::World {
    // Either Single or Body is set. A trigger is a Single even under a body, so that it can let
    // things pass while the body collides.
    struct Item {
        Collider* Single = nullptr;
        RigidBody* Body = nullptr;
        std::vector<Collider*> Parts;  // as the children of the compound shape
        // Owned here because Bullet objects only point to their shapes. Declared before Object, so
        // that Object is destroyed first.
        std::vector<std::unique_ptr<btCollisionShape>> Shapes;
        std::unique_ptr<btCollisionObject> Object;
        // The owner's pose as last exchanged with Bullet; Sync skips the item while it matches.
        uint32_t PoseVersion = 0;
        Vec3 Scale{1};

        SceneObject& Owner() const { return Single ? Single->Object() : Body->Object(); }
        Collider* ColliderAt(int part) const {
            if (Single) return Single;
            // Bullet's index is the child of the compound, in the order of Parts. An index out of
            // range, such as -1, falls back to the first part, so a body without parts must not
            // get here: Meets keeps it out of queries.
            return part >= 0 && part < static_cast<int>(Parts.size()) ? Parts[static_cast<size_t>(part)]
                                                                      : Parts.front();
        }
    };

    btDefaultCollisionConfiguration Configuration;
    btCollisionDispatcher Dispatcher{&Configuration};
    btDbvtBroadphase Broadphase;
    btSequentialImpulseConstraintSolver Solver;
    // Stands after the four objects it points to, so that it is destroyed before them.
    btDiscreteDynamicsWorld Dynamics{&Dispatcher, &Broadphase, &Solver, &Configuration};
    std::vector<std::unique_ptr<Item>> Items;
    std::vector<Collider*> Colliders;  // all that are enabled, in the order in which they were
    std::vector<RigidBody*> Bodies;

    using Pair = std::pair<Collider*, Collider*>;
    std::set<Pair> Touching;

    // Items would be destroyed before Dynamics, which would then still point to the dead objects;
    // so each is taken out first.
    ~World() {
        while (!Items.empty())
            Drop(Items.size() - 1);
    }

    void Drop(size_t index) {
        btCollisionObject* object = Items[index]->Object.get();
        // A rigid body has to leave by its own call, which also takes it off the list of bodies to
        // simulate. Erasing the item destroys the object, so that comes last.
        if (btRigidBody* body = btRigidBody::upcast(object)) {
            Dynamics.removeRigidBody(body);
        } else {
            Dynamics.removeCollisionObject(object);
        }
        Items.erase(Items.begin() + static_cast<std::ptrdiff_t>(index));
    }

    void DropItemsOf(const Collider* collider, const RigidBody* body) {
        // Backwards, since Drop closes the gap and only moves items already looked at.
        for (size_t i = Items.size(); i-- > 0;) {
            const Item& item = *Items[i];
            if ((collider && item.Single == collider) || (body && item.Body == body)) Drop(i);
        }
    }

    void MakeSingle(Collider& collider) {
        auto item = std::make_unique<Item>();
        item->Single = &collider;
        item->Scale = collider.Object().LossyScale();
        item->Shapes.push_back(collider.MakeShape(item->Scale));
        item->Object = std::make_unique<btCollisionObject>();
        item->Object->setCollisionShape(item->Shapes.back().get());
        const bool moves = collider.Body() != nullptr;
        // Kinematic, because its pose comes from the game's object and not from forces. The flag
        // for triggers lets contacts be found but keeps them from pushing.
        int flags = moves ? btCollisionObject::CF_KINEMATIC_OBJECT : btCollisionObject::CF_STATIC_OBJECT;
        if (collider.IsTrigger()) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
        item->Object->setCollisionFlags(flags);
        Enter(std::move(item), moves);
    }

    void MakeBody(RigidBody& body) {
        auto item = std::make_unique<Item>();
        item->Body = &body;
        item->Scale = body.Object().LossyScale();
        auto compound = std::make_unique<btCompoundShape>();
        const Quat toLocal = glm::inverse(body.Object().Rotation());
        const Vec3 origin = body.Object().Position();
        for (Collider* collider : Colliders) {
            if (collider->IsTrigger() || collider->Body() != &body) continue;
            const SceneObject& object = collider->Object();
            item->Shapes.push_back(collider->MakeShape(object.LossyScale()));
            item->Parts.push_back(collider);
            // The part's pose as seen from the body: with an unturned body at X 10 and a centre at
            // X 12 in the world it is 2. Scale is already in the shape.
            const btTransform local(ToBullet(toLocal * object.Rotation()),
                                    ToBullet(toLocal * (object.ToWorld(collider->Centre()) - origin)));
            compound->addChildShape(local, item->Shapes.back().get());
        }
        btVector3 inertia(0, 0, 0);
        // Bullet takes mass 0 for a body that forces can't move, which suits a kinematic one. The
        // others get at least 0.0001, even if the field says 0.
        const float mass = body._isKinematic ? 0 : std::max(body._mass, 1e-4f);
        if (mass > 0 && !item->Parts.empty()) compound->calculateLocalInertia(mass, inertia);
        // Bullet reads zero inertia as a body that no impact can turn.
        if (body._freezeRotation) inertia = {0, 0, 0};
        btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, compound.get(), inertia);
        info.m_linearDamping = std::min(body._drag, 1.0f);
        auto made = std::make_unique<btRigidBody>(info);
        if (body._isKinematic) made->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
        made->setFlags(made->getFlags() | BT_DISABLE_WORLD_GRAVITY);  // each body says for itself
        item->Shapes.push_back(std::move(compound));
        item->Object = std::move(made);
        Enter(std::move(item), true);
    }

    void Enter(std::unique_ptr<Item> item, bool moves) {
        btCollisionObject* object = item->Object.get();
        // The item lives on the heap, so the pointer stays good when Items grows or closes a gap.
        object->setUserPointer(item.get());
        object->setActivationState(DISABLE_DEACTIVATION);
        Place(*item);
        const int group = moves ? Moving : Standing;
        // Two objects meet only if each one's mask holds the other's group. Moving things have
        // group 1 and mask 3, standing ones group 2 and mask 1, so for two standing ones 2 & 1
        // gives 0.
        const int mask = moves ? Moving | Standing : Moving;
        if (btRigidBody* body = btRigidBody::upcast(object)) {
            Dynamics.addRigidBody(body, group, mask);
        } else {
            Dynamics.addCollisionObject(object, group, mask);
        }
        Items.push_back(std::move(item));
    }

    void Place(Item& item) {
        const SceneObject& owner = item.Owner();
        item.PoseVersion = owner.PoseVersion();
        // A body's parts carry their centres in the compound, so its own is zero.
        item.Object->setWorldTransform(PoseOf(owner, item.Single ? item.Single->Centre() : Vec3(0)));
    }

    /// Takes over what the game moved since the last look.
    void Sync() {
        // Gathered first, because making an item anew changes Items, over which the loop runs.
        std::vector<Collider*> resized;
        for (const auto& item : Items) {
            if (item->PoseVersion == item->Owner().PoseVersion()) continue;
            if (item->Single && item->Owner().LossyScale() != item->Scale) resized.push_back(item->Single);
            Place(*item);
            // Without this, a query before the next step would look for the object where it was.
            Dynamics.updateSingleAabb(item->Object.get());
        }
        for (Collider* collider : resized) {
            DropItemsOf(collider, nullptr);
            MakeSingle(*collider);
        }
    }

    /// The pairs of colliders that touch now; in each the first is the one that was enabled earlier.
    std::set<Pair> FindTouching() {
        std::set<Pair> pairs;
        for (int i = 0; i < Dispatcher.getNumManifolds(); ++i) {
            const btPersistentManifold* manifold = Dispatcher.getManifoldByIndexInternal(i);
            const auto* a = static_cast<const Item*>(manifold->getBody0()->getUserPointer());
            const auto* b = static_cast<const Item*>(manifold->getBody1()->getUserPointer());
            for (int k = 0; k < manifold->getNumContacts(); ++k) {
                const btManifoldPoint& point = manifold->getContactPoint(k);
                // Bullet also keeps contacts of shapes that are merely near. Up to 0.01 apart
                // counts as touching; overlap gives a negative distance.
                if (point.getDistance() > 0.01f) continue;
                Collider* first = a->ColliderAt(point.m_index0);
                Collider* second = b->ColliderAt(point.m_index1);
                // Sorted by address, so the pair is the same key whichever side Bullet names
                // first; otherwise a lasting touch could look like an exit and an enter.
                if (std::less<>()(second, first)) std::swap(first, second);
                pairs.insert({first, second});
            }
        }
        return pairs;
    }

    static void Tell(Collider& to, Collider& other, bool isTrigger, bool entered) {
        if (isTrigger) {
            for (auto* listener : to.Object().GetAll<ITriggerListener>()) {
                Guard([&] { entered ? listener->OnTriggerEnter(other) : listener->OnTriggerExit(other); });
            }
        } else {
            for (auto* listener : to.Object().GetAll<ICollisionListener>()) {
                Guard([&] { entered ? listener->OnCollisionEnter(other) : listener->OnCollisionExit(other); });
            }
        }
    }

    /// Tells both sides, unless a listener ended one of them meanwhile.
    static void Notify(const std::vector<std::pair<Ref<Collider>, Ref<Collider>>>& pairs, bool entered) {
        for (const auto& [first, second] : pairs) {
            if (!first || !second) continue;
            const bool isTrigger = first->IsTrigger() || second->IsTrigger();
            Tell(*first, *second, isTrigger, entered);
            if (first && second) Tell(*second, *first, isTrigger, entered);
        }
    }

    void NotifyChanges() {
        const std::set<Pair> now = FindTouching();
        std::vector<std::pair<Ref<Collider>, Ref<Collider>>> left, entered;
        // If A-B and A-C touched before and A-B and B-D touch now, A-C has left and B-D has
        // entered.
        for (const auto& pair : Touching) {
            if (!now.contains(pair)) left.emplace_back(pair.first, pair.second);
        }
        for (const auto& pair : now) {
            if (!Touching.contains(pair)) entered.emplace_back(pair.first, pair.second);
        }
        // Set before anyone is told: a listener may disable a collider, and Remove then erases its
        // pairs here. Set afterwards, they would come back with pointers that may be dead. The
        // Refs in both lists guard against the same.
        Touching = now;
        Notify(left, false);
        Notify(entered, true);
    }

    // Layers aren't asked here but in Hits::Add, since the parts of one body can lie in different
    // layers.
    bool Meets(const btCollisionObject* object, const PhysicsFilter& filter) const {
        const auto* item = static_cast<const Item*>(object->getUserPointer());
        if (item->Body && item->Parts.empty()) return false;
        if (item->Single && item->Single->IsTrigger() && !filter.IncludeTriggers) return false;
        return true;
    }

    /// Turns what a query met into hits: each collider once, nearest first, only the wanted layers.
    struct Hits {
        const PhysicsFilter& Filter;
        std::vector<RayHit> Found;

        void Add(const btCollisionObject* object, int part, const Vec3& point, const Vec3& normal, float distance) {
            Collider* collider = static_cast<const Item*>(object->getUserPointer())->ColliderAt(part);
            // Layers has one bit for each layer: for layer 3 the mask is shifted by 3 and its
            // lowest bit tested.
            if (!(Filter.Layers >> collider->Object().Layer() & 1)) return;
            RayHit met{collider, point, normal, distance};
            if (const auto* mesh = dynamic_cast<const MeshCollider*>(collider))
                met.Uv2 = mesh->Uv2At(static_cast<size_t>(part), point);
            for (RayHit& hit : Found) {
                if (hit.What != collider) continue;
                // A mesh can be met on several triangles. At equal distance the earlier hit stays.
                if (distance < hit.Distance) hit = met;
                return;
            }
            Found.push_back(met);
        }
        std::vector<RayHit> Take() {
            std::stable_sort(Found.begin(), Found.end(),
                             [](const RayHit& a, const RayHit& b) { return a.Distance < b.Distance; });
            return std::move(Found);
        }
    };

    /// What the shape touches where it stands.
    void Touch(btConvexShape& shape, const btTransform& pose, Hits& hits) {
        struct Collector final : btCollisionWorld::ContactResultCallback {
            Collector(const World& world, Hits& hits) : Of(world), Met(hits) {
                m_collisionFilterGroup = m_collisionFilterMask = Moving | Standing;
            }
            bool needsCollision(btBroadphaseProxy* proxy) const override {
                return Of.Meets(static_cast<btCollisionObject*>(proxy->m_clientObject), Met.Filter);
            }
            btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* first, int, int firstIndex,
                                     const btCollisionObjectWrapper* second, int, int secondIndex) override {
                const bool isFirst = first->getCollisionObject()->getUserPointer() != nullptr;  // the probe has none
                if (point.getDistance() > 0) return 0;
                Met.Add((isFirst ? first : second)->getCollisionObject(), isFirst ? firstIndex : secondIndex,
                        FromBullet(isFirst ? point.getPositionWorldOnA() : point.getPositionWorldOnB()),
                        FromBullet(point.m_normalWorldOnB), 0);
                return 0;
            }
            const World& Of;
            Hits& Met;
        } collector(*this, hits);
        btCollisionObject probe;
        probe.setCollisionShape(&shape);
        probe.setWorldTransform(pose);
        Dynamics.contactTest(&probe, collector);
    }

    std::vector<RayHit> Sweep(btConvexShape&& shape, const Vec3& origin, const Quat& rotation, const Vec3& direction,
                              float distance, const PhysicsFilter& filter) {
        const float length = glm::length(direction);
        // Written this way, it also turns away a length that isn't a number, for which > is false.
        if (!(length > 0)) return {};
        distance = std::min(distance, Farthest);
        struct Collector final : btCollisionWorld::ConvexResultCallback {
            Collector(const World& world, const PhysicsFilter& filter, float length)
                : Of(world), Met{filter, {}}, Length(length) {
                m_collisionFilterGroup = m_collisionFilterMask = Moving | Standing;
            }
            bool needsCollision(btBroadphaseProxy* proxy) const override {
                return Of.Meets(static_cast<btCollisionObject*>(proxy->m_clientObject), Met.Filter);
            }
            btScalar addSingleResult(btCollisionWorld::LocalConvexResult& hit, bool normalInWorld) override {
                const btVector3 normal =
                    normalInWorld ? hit.m_hitNormalLocal
                                  : hit.m_hitCollisionObject->getWorldTransform().getBasis() * hit.m_hitNormalLocal;
                // Length is the swept distance, not that of the direction: a fraction of 0.25 over
                // 20 gives 5. Part 0 stands in where Bullet gives no shape info.
                Met.Add(hit.m_hitCollisionObject, hit.m_localShapeInfo ? hit.m_localShapeInfo->m_triangleIndex : 0,
                        FromBullet(hit.m_hitPointLocal), FromBullet(normal), hit.m_hitFraction * Length);
                // The closest fraction of the base class is left as it is, so Bullet goes on to
                // farther hits.
                return 1;
            }
            const World& Of;
            Hits Met;
            float Length;
        } collector(*this, filter, distance);
        const btTransform from(ToBullet(rotation), ToBullet(origin));
        // The length of the direction doesn't matter: (0, 0, 2) with distance 10 ends 10 ahead,
        // not 20.
        const btTransform to(ToBullet(rotation), ToBullet(origin + direction / length * distance));
        // Whatever the shape already overlaps at the start becomes a hit at distance 0, which the
        // sweep can't replace by a farther one.
        Touch(shape, from, collector.Met);
        Dynamics.convexSweepTest(&shape, from, to, collector);
        return collector.Met.Take();
    }
};

PhysicsSystem::PhysicsSystem(Game& game) : _world(std::make_unique<World>()) {
    game.During(FrameStep::Physics).Add([this, &game] { Step(game.PhysicsStepTime); });
}

PhysicsSystem::~PhysicsSystem() = default;

void PhysicsSystem::Add(Collider& collider) {
    // Must come first: MakeBody finds its parts in this list.
    _world->Colliders.push_back(&collider);
    RigidBody* body = collider.Body();
    if (body && !collider.IsTrigger()) {
        Rebuild(body);
    } else {
        _world->MakeSingle(collider);
    }
}

void PhysicsSystem::Remove(Collider& collider) {
    std::erase(_world->Colliders, &collider);
    // Forgetting the pairs keeps dead pointers out of Touching. No exit is told for them, and if
    // the collider is added again while it still touches, the next step tells an enter.
    std::erase_if(_world->Touching,
                  [&](const auto& pair) { return pair.first == &collider || pair.second == &collider; });
    _world->DropItemsOf(&collider, nullptr);
    // Looks in Parts instead of asking Body(), whose answer depends on the hierarchy and on what
    // is enabled now, not when the compound was made.
    for (const auto& item : _world->Items) {
        if (std::find(item->Parts.begin(), item->Parts.end(), &collider) == item->Parts.end()) continue;
        Rebuild(item->Body);
        // Rebuild changed Items, so the loop must not go on.
        break;
    }
}

void PhysicsSystem::Add(RigidBody& body) {
    _world->Bodies.push_back(&body);
    for (Collider* collider : _world->Colliders) {
        if (collider->Body() != &body) continue;
        // Drops the item that the collider had by itself. A solid one comes back as a part in the
        // Rebuild below; a trigger is made anew because it now counts as moving.
        _world->DropItemsOf(collider, nullptr);
        if (collider->IsTrigger()) _world->MakeSingle(*collider);
    }
    Rebuild(&body);
}

void PhysicsSystem::Remove(RigidBody& body) {
    std::erase(_world->Bodies, &body);
    std::vector<Collider*> freed;
    for (const auto& item : _world->Items) {
        // Copied, since the item and its Parts are gone before the colliders are made anew.
        if (item->Body == &body) freed = item->Parts;
    }
    _world->DropItemsOf(nullptr, &body);
    for (Collider* collider : freed)
        _world->MakeSingle(*collider);
}

void PhysicsSystem::Rebuild(RigidBody* body) {
    // Also fits a body that has no item yet: nothing is dropped then.
    _world->DropItemsOf(nullptr, body);
    _world->MakeBody(*body);
}

void PhysicsSystem::Step(float seconds) {
    _world->Sync();
    for (const auto& item : _world->Items) {
        if (!item->Body) continue;
        auto* moved = static_cast<btRigidBody*>(item->Object.get());
        RigidBody& body = *item->Body;
        moved->setGravity(body._useGravity && !body._isKinematic ? ToBullet(Gravity) : btVector3(0, 0, 0));
        moved->setLinearVelocity(ToBullet(body._velocity));
        moved->setAngularVelocity(ToBullet(body._angularVelocity));
        // Forces last for one step: the sum gathered by AddForce is emptied as it is handed over.
        moved->applyCentralForce(ToBullet(std::exchange(body._force, Vec3(0))));
        if (!body._isKinematic) moved->applyGravity();
    }
    _world->Dynamics.stepSimulation(seconds, 0);  // exactly one step of this length
    for (const auto& item : _world->Items) {
        if (!item->Body || item->Body->_isKinematic) continue;
        const auto* moved = static_cast<const btRigidBody*>(item->Object.get());
        item->Body->_velocity = FromBullet(moved->getLinearVelocity());
        item->Body->_angularVelocity = FromBullet(moved->getAngularVelocity());
        SceneObject& object = item->Body->Object();
        object.SetPosition(FromBullet(moved->getWorldTransform().getOrigin()));
        object.SetRotation(FromBullet(moved->getWorldTransform().getRotation()));
        // Marks the new pose as known, or the next Sync would take it for a move by the game.
        item->PoseVersion = object.PoseVersion();
    }
    // Comes after the loops over Items, because listeners may enable or disable colliders, which
    // changes Items. They also see the poses of this step.
    _world->NotifyChanges();
}

std::vector<RayHit> PhysicsSystem::RayCastAll(const Vec3& origin, const Vec3& direction, float distance,
                                              PhysicsFilter filter) {
    struct Collector final : btCollisionWorld::RayResultCallback {
        Collector(const World& world, const PhysicsFilter& filter, Vec3 from, Vec3 to)
            : Of(world), Met{filter, {}}, From(from), To(to) {
            m_collisionFilterGroup = m_collisionFilterMask = Moving | Standing;
        }
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            return Of.Meets(static_cast<btCollisionObject*>(proxy->m_clientObject), Met.Filter);
        }
        btScalar addSingleResult(btCollisionWorld::LocalRayResult& hit, bool normalInWorld) override {
            const btVector3 normal = normalInWorld
                                         ? hit.m_hitNormalLocal
                                         : hit.m_collisionObject->getWorldTransform().getBasis() * hit.m_hitNormalLocal;
            // The hit fraction counts along the whole ray: 0.2 of a ray 50 long is 10 from its
            // origin.
            const Vec3 way = (To - From) * hit.m_hitFraction;
            Met.Add(hit.m_collisionObject, hit.m_localShapeInfo ? hit.m_localShapeInfo->m_triangleIndex : 0, From + way,
                    FromBullet(normal), glm::length(way));
            return 1;  // go on: all hits are wanted
        }
        const World& Of;
        World::Hits Met;
        Vec3 From, To;
    };
    _world->Sync();
    const float length = glm::length(direction);
    if (!(length > 0)) return {};
    const Vec3 to = origin + direction / length * std::min(distance, Farthest);
    Collector collector(*_world, filter, origin, to);
    _world->Dynamics.rayTest(ToBullet(origin), ToBullet(to), collector);
    return collector.Met.Take();
}

std::optional<RayHit> PhysicsSystem::RayCast(const Vec3& origin, const Vec3& direction, float distance,
                                             PhysicsFilter filter) {
    const auto hits = RayCastAll(origin, direction, distance, filter);
    if (hits.empty()) return std::nullopt;
    // Take has sorted by distance, so the first is the nearest.
    return hits.front();
}

std::vector<RayHit> PhysicsSystem::SphereSweepAll(const Vec3& origin, float radius, const Vec3& direction,
                                                  float distance, PhysicsFilter filter) {
    _world->Sync();
    return _world->Sweep(btSphereShape(radius), origin, Quat(1, 0, 0, 0), direction, distance, filter);
}

std::vector<RayHit> PhysicsSystem::BoxSweepAll(const Vec3& centre, const Vec3& halfSize, const Quat& rotation,
                                               const Vec3& direction, float distance, PhysicsFilter filter) {
    _world->Sync();
    return _world->Sweep(btBoxShape(ToBullet(halfSize)), centre, rotation, direction, distance, filter);
}

void RegisterPhysicsTypes(TypeRegistry& types) {
    // Collider is left out, being abstract; the colliders named here take over its fields in their
    // Describe.
    types.Add<BoxCollider, SphereCollider, CapsuleCollider, MeshCollider, RigidBody>();
}

}  // namespace Tavro::Engine
