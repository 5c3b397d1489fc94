// Fades in round dots, from a product of two sines.
include parts/dithered_figure
float AppearsAt(vec2 pixel) { return 0.5 + 0.49 * sin(pixel.x * 0.8) * sin(pixel.y * 0.8); }
