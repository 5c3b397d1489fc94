// Fades in the even screen of a Bayer matrix.
include parts/dithered_figure
const float Order[16] = float[](1.0, 9.0, 3.0, 11.0, 13.0, 5.0, 15.0, 7.0, 4.0, 12.0, 2.0, 10.0, 16.0, 8.0, 14.0, 6.0);
float AppearsAt(vec2 pixel) {
    ivec2 cell = ivec2(pixel) & 3;
    return Order[cell.y * 4 + cell.x] / 16.0;
}
