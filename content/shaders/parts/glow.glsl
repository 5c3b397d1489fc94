// A glow as it is laid over the picture.
vec4 Glow(vec4 glow) {
    glow /= max(mix(vec4(_PowerIntensity), vec4(1.0), glow), 0.001);  // bent as by a power, at a fraction of its cost
    return glow * _ScaleIntensity * _TargetColor;
}
vec4 Glow() { return Glow(texture(_SubTex, vUv)); }
