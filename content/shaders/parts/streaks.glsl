// The mean of samples on the way from here towards the centre of the blur.
vec4 Streaks(float reach) {
    int count = clamp(_BlurSampleCount, 1, 32);
    vec2 stride = (_Blur2dCenter.xy - vUv) * reach / float(count);
    vec4 sum = vec4(0.0);
    for (int i = 0; i < count; ++i) sum += texture(_MainTex, vUv + stride * float(i));
    return sum / float(count);
}
