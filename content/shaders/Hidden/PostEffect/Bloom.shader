include parts/glow_values
// From which brightness on a colour glows, and how steeply.
vector _FilterPower 0 5 0 0
// Of an effect before this one.
global colour _PictureTint 1 1 1 1

// The glow gets its strength and colour here, where there are few pixels. Each gathers from a round as wide as two of
// them: at a low resolution, that is blur enough without a step of the ladder.
pass Extract
include parts/screen
include parts/glow
vec3 Bright(vec2 uv) {
    vec3 picture = min(texture(_MainTex, uv).rgb * _PictureTint.rgb, 1.0);
    return pow(max(picture - _FilterPower.x, 0.0) / max(1.0 - _FilterPower.x, 0.001), vec3(_FilterPower.y));
}
void main() {
    vec2 pixel = vec2(dFdx(vUv.x), dFdy(vUv.y));
    vec2 up = pixel * 0.35, down = up * vec2(1.0, -1.0);
    vec3 near = Bright(vUv + up) + Bright(vUv - up) + Bright(vUv + down) + Bright(vUv - down);
    vec2 across = vec2(pixel.x * 0.95, 0.0), along = vec2(0.0, pixel.y * 0.95);
    vec3 far = Bright(vUv + across) + Bright(vUv - across) + Bright(vUv + along) + Bright(vUv - along);
    oColour = Glow(vec4(near * 0.17 + far * 0.08, 1.0));
}
include parts/blur

pass Add
include parts/screen
void main() {
    vec4 picture = PICTURE;
    oColour = vec4(min(picture.rgb * _PictureTint.rgb, 1.0) + texture(_SubTex, vUv).rgb, picture.a);
}
