// Bends the layer's normals to the brush's, inside its shape.
include parts/stroke
void main() {
    vec4 below = texture(_MainTex, vUv);
    float share = OnBrush(_MaskTex).a * _BrushColor.a;
    vec3 old = below.a > 0.0 ? below.rgb / below.a * 2.0 - 1.0 : vec3(0.0, 0.0, 1.0);
    vec3 normal = normalize(mix(old, OnBrush(_BrushTex).rgb * 2.0 - 1.0, share));
    oColour = vec4(normal * 0.5 + 0.5, 1.0) * max(below.a, share);
}
