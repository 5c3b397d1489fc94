include parts/glow_values
// From which brightness on a colour glows, and how steeply.
vector _FilterPower 0 5 0 0
// Of an effect before this one.
global colour _PictureTint 1 1 1 1

// The glow gets its strength and colour here, where there are few pixels.
pass Extract
include parts/screen
include parts/glow
void main() {
    vec3 picture = min(texture(_MainTex, vUv).rgb * _PictureTint.rgb, 1.0);
    vec3 above = max(picture - _FilterPower.x, 0.0) / max(1.0 - _FilterPower.x, 0.001);
    oColour = Glow(vec4(pow(above, vec3(_FilterPower.y)), 1.0));
}
include parts/blur

pass Add
include parts/screen
void main() {
    vec4 picture = PICTURE;
    oColour = vec4(min(picture.rgb * _PictureTint.rgb, 1.0) + texture(_SubTex, vUv).rgb, picture.a);
}
