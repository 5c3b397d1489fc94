// The blurred glow, as it is laid over the picture.
vec4 Glow() {
    vec4 glow = texture(_SubTex, vUv);
    if (_PowerIntensity != 1.0) glow = pow(glow, vec4(_PowerIntensity));
    return glow * _ScaleIntensity * _TargetColor;
}
