include parts/glow_values
// From which brightness on a colour glows, and how steeply.
vector _FilterPower 0 5 0 0

pass Extract
include parts/screen
void main() {
    vec3 above = max(texture(_MainTex, vUv).rgb - _FilterPower.x, 0.0) / max(1.0 - _FilterPower.x, 0.001);
    oColour = vec4(pow(above, vec3(_FilterPower.y)), 1.0);
}
include parts/blur
include parts/glow_add
