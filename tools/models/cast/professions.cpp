/*
 * Builds the figures of the professions, named symbol_ and a number. Player makes the common base,
 * with stand, coat, arms, head and muzzle; each profession then adds hair, headgear and something
 * to hold, often by way of Worn, Staff and Beard. Nothing here chooses moves: MakeProfessions
 * gives all the figures the default ones and returns plain figures, not roles.
 */
#include "tools/models/cast/anatomy.h"

namespace Tavro::Models {

namespace {

/// What the ten have in common: a stand in their side's colour, a coat, arms and a head.
Figure Player(int profession, const Paint& coat, const Paint& skin, Mood mood) {
    Figure figure = Begin("symbol_" + std::to_string(profession), 1.15f);
    figure.Add("Root", Lathe({{-12, 44}, {0, 40}}, 10), Team);
    AddCoat(figure, coat, 0, 32);
    AddArms(figure, coat, skin);
    AddHead(figure, skin, mood);
    AddMuzzle(figure, "HandR", RightHand);
    return figure;
}

// Hats are drawn around their own axis with the brim near height 0; this tilts them back and sets
// them on the head, 18 above its centre. Whatever belongs to a hat has to pass through here as
// well, or it would not share the tilt.
Solid Worn(const Solid& hat) { return hat.Turned({-14, 0, 0}).At({0, 116, -4}); }
// At the height of the right hand the staff passes less than 6 units from its centre, inside the
// ball of radius 8.5, so it looks held. Only the top changes with the height; the foot stays at
// (38, 2, 16).
Solid Staff(float height) { return Rod({38, 2, 16}, {42, height, 16}, 3); }
Solid Beard() { return Rod({0, 86, 16}, {0, 44, 32}, 19, 0, 6); }

Figure Swordsman() {
    Figure figure = Player(1, Team, Skin, Mood::Kind);
    figure.Add("Body", Sheet({{-18, 0}, {18, 0}, {38, -66}, {-38, -66}}).Turned({18, 0, 0}).At({0, 70, -20}), Wine);
    figure.Add("Head", Hair(), Bark);
    figure.Add("Head", Worn(Lathe({{0, 44}, {6, 26}, {22, 20}, {28, 0}}, 8)), DeepTeam);
    // The feather is placed in the space of the upright hat, and Worn then tilts it together with
    // the brim.
    figure.Add("Head", Worn(Leaf(56).Turned({-20, 0, 40}).At({-10, 16, 0})), Rose);
    figure.Add("HandR", Cut({{-7, 0}, {-7, 66}, {0, 80}, {7, 66}, {7, 0}}, 4).Turned({0, 0, -10}).At({36, 56, 16}),
               Steel);
    figure.Add("HandR", Box({36, 56, 16}, {28, 6, 8}), Gold);
    return figure;
}

Figure Sage() {
    Figure figure = Player(2, Blue, Skin, Mood::Kind);
    figure.Add("Head", Hair().Add(Beard()), Paper);
    // The board is turned by 45 degrees so that a corner points to the front. It is joined to the
    // band before Worn, so both tilt as one.
    figure.Add("Head", Worn(Band({4, 26}, {18, 26}).Add(Box({0, 20, 0}, {62, 5, 62}).Turned({0, 45, 0}))), Navy);
    figure.Add("HandL", Box({-38, 46, 24}, {30, 38, 10}), Wine);
    figure.Add("HandR", Rod(RightHand, {46, 90, 18}, 2.5f).Add(Cut(Star(5, 16, 8), 5).At({47, 98, 18})), Lemon);
    return figure;
}

Figure Lich() {
    Figure figure = Player(3, {Hex(0x4A4458)}, Paper, Mood::Kind);
    figure.AddPair("Body", Sheet({{0, 0}, {-34, 4}, {-54, 52}}).At({0, 64, -18}), Sky);
    // Six spikes in steps of 60 degrees close the circle. Each leans outwards, from 20 at the foot
    // to 26 at the tip, and the turn is about the axis of the hat because it comes before Worn.
    for (int i = 0; i < 6; ++i)
        figure.Add("Head", Worn(Rod({0, 0, 20}, {0, 40, 26}, 12, 0, 4).Turned({0, 60 * i, 0})), Ice);
    figure.Add("HandR", Leaf(72).Turned({0, 0, -14}).At(RightHand), Ice);
    return figure;
}

Figure Druid() {
    Figure figure = Player(4, Pine, Tan, Mood::Asleep);
    figure.Add("Head", Hair(), Green);
    figure.Add("Head", Beard(), Paper);
    // The side branch starts at (-23, 142), halfway along the main one, so the two always meet.
    figure.AddPair("Head", Rod({-14, 122, 0}, {-32, 162, 0}, 4).Add(Rod({-23, 142, 0}, {-46, 146, 0}, 3.5f)), Straw);
    figure.Add("HandR", Staff(116), Oak);
    figure.Add("HandR", Orb({42, 124, 16}, 13), Sky);
    return figure;
}

Figure Berserker() {
    Figure figure = Player(5, Red, Skin, Mood::Fierce);
    figure.Add("Head", Hair(), Slate);
    figure.AddPair("Head", Rod({-18, 118, -2}, {-30, 152, -2}, 13, 0, 4), Slate);
    figure.Add("Head", Beard(), Orange);
    figure.Add("HandR", Staff(128), Oak);
    // The blade is drawn in the x and y of the figure, with its inner edge at x = 42, where the
    // staff ends; the move only brings it to the depth of the staff.
    figure.Add("HandR", Cut({{42, 120}, {70, 136}, {76, 108}, {70, 82}, {42, 98}}, 5).At({0, 0, 16}), Steel);
    return figure;
}

Figure Elf() {
    Figure figure = Player(6, Paper, Skin, Mood::Kind);
    figure.Add("Body", Band({36, 29}, {72, 16}), Green);
    figure.Add("Head", Hair().Add(Egg({0, 74, -20}, {27, 36, 14})), Lemon);
    figure.AddPair("Head", Rod({-26, 96, 4}, {-54, 110, 0}, 8, 0, 4), Skin);
    // Seven flowers in whole steps of 51 degrees reach 306, so the last gap is 54 and not 51. As
    // seven is odd, the first and the last are neighbours and both pink.
    for (int i = 0; i < 7; ++i)
        figure.Add("Head", Worn(Orb({0, 6, 26}, 7).Turned({0, 51 * i, 0})), i % 2 == 0 ? Pink : Paper);
    figure.Add("HandR", Limb({{{32, 88, 20}, 3}, {{34, 44, 20}, 4}, {{54, 42, 20}, 4}, {{64, 92, 20}, 3}}, 4), Gold);
    figure.Add("HandR", Rod({32, 84, 20}, {63, 88, 20}, 3).Add(Rod({47, 44, 20}, {47, 86, 20}, 1)), Gold);
    return figure;
}

Figure Alchemist() {
    Figure figure = Player(7, Paper, Tan, Mood::Kind);
    figure.Add("Head", Hair().Add(Cut(Star(9, 46, 32), 14).At({0, 106, -10})), Violet);
    figure.AddPair("Head", Rod({-13, 120, 18}, {-14, 126, 30}, 11, 11, 6), Gold);
    figure.AddPair("Head", Orb({-14, 126, 29}, 8), Sky);
    figure.Add("HandR", Lathe({{0, 12}, {12, 21}, {28, 16}}, 6).At({48, 48, 20}), Lime);
    // The neck of the flask starts at height 28 with radius 16, just where the liquid ends, and
    // both have the same offset; change them together, or a gap opens.
    figure.Add("HandR", Lathe({{28, 16}, {36, 6}, {54, 7}}, 6).At({48, 48, 20}), Ice);
    return figure;
}

Figure Barbarian() {
    Figure figure = Player(8, Pine, Skin, Mood::Kind);
    figure.Add("Body", Band({30, 28}, {40, 26}), Red);
    figure.Add("Head", Hair().Add(Limb({{{0, 126, -4}, 8}, {{0, 146, -6}, 14}, {{10, 166, -8}, 0}}, 5)), Red);
    figure.Add("HandR", Rod({34, 36, 14}, {46, 84, 16}, 4), Oak);
    figure.Add("HandR", Orb({47, 88, 16}, 14).Add(Orb({52, 114, 16}, 22)), Orange);
    return figure;
}

Figure Witch() {
    Figure figure = Player(9, Navy, Skin, Mood::Kind);
    figure.Add("Head", Hair().Add(Egg({0, 82, -14}, {35, 26, 20})), Orange);
    figure.Add("Head",
               Worn(Lathe({{0, 50}, {6, 24}}, 8).Add(Limb({{{0, 4, 0}, 24}, {{4, 40, 0}, 11}, {{28, 60, 0}, 0}}, 6))),
               Red);
    figure.Add("HandR", Staff(110), Oak);
    // The brush has the x and z of the staff's foot, 38 and 16, so the staff rises from its
    // middle.
    figure.Add("HandR", Lathe({{0, 17}, {32, 6}}, 6).At({38, 0, 16}), Gold);
    return figure;
}

// One shape serves two numbers that differ only in paint. The spots take the colour of the hair
// and sit at height 24 of the cap, where it is about 32 wide, so with their centres at 30 they are
// half sunk into it.
Figure Necromancer(int number, const Paint& coat, const Paint& hair, const Paint& cap) {
    Figure figure = Player(number, coat, {Hex(0xDCEBD0)}, Mood::Asleep);
    figure.Add("Body", Band({44, 31}, {73, 16}), Pine);
    figure.Add("Head", Hair(), hair);
    figure.Add("Head", Worn(Lathe({{0, 48}, {20, 38}, {34, 18}, {37, 0}}, 8)), cap);
    for (int i = 0; i < 5; ++i)
        figure.Add("Head", Worn(Egg({0, 24, 30}, {8, 5, 8}).Turned({0, 72 * i, 0})), hair);
    figure.Add("HandR", Staff(76), Bark);
    figure.Add("HandR", Orb({44, 84, 18}, 13), Paper);
    return figure;
}

}  // namespace

// The position in the list is not the number of the profession: Swordsman is number 1 at index 0,
// and 130 follows directly after 10.
std::vector<Figure> MakeProfessions() {
    std::vector professions{Swordsman(),
                            Sage(),
                            Lich(),
                            Druid(),
                            Berserker(),
                            Elf(),
                            Alchemist(),
                            Barbarian(),
                            Witch(),
                            Necromancer(10, {Hex(0x4A4458)}, Lilac, Purple),
                            Necromancer(130, {Hex(0x3D5240)}, Lime, Green)};
    // The loop variable is a reference, so Animate works on the figures in the list and not on
    // copies that would be lost.
    for (Figure& profession : professions)
        Animate(profession, {});
    return professions;
}

}  // namespace Tavro::Models
