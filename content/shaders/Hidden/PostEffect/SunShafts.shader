texture _MainTex white
texture _ColorBuffer clear
// Its place in the picture, its distance, and how far around it the sky shines.
vector _SunPosition 0.5 0.5 1 1
colour _SunColor 1 1 1 1
vector _BlurRadius4 0 0 0 0

pass Screen
include parts/screen
void main() {
    vec4 picture = texture(_MainTex, vUv);
    oColour = picture + (1.0 - picture) * vec4(min(texture(_ColorBuffer, vUv).rgb * _SunColor.rgb, 1.0), 0.0);
}

pass RadialBlur
include parts/screen
void main() {
    vec2 stride = (_SunPosition.xy - vUv) * _BlurRadius4.xy * 16.0;
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 6; ++i) sum += texture(_MainTex, vUv + stride * float(i));
    oColour = sum / 6.0;
}

pass Mask
include parts/screen
include parts/depth
void main() {
    float near = max(1.0 - distance(vUv, _SunPosition.xy) / max(_SunPosition.w, 0.001), 0.0);
    oColour = texture(_MainTex, vUv) * step(0.99, DepthShare(vUv)) * near;
}

pass Unused
include parts/screen
void main() { oColour = texture(_MainTex, vUv); }

pass Add
include parts/screen
void main() { oColour = texture(_MainTex, vUv) + vec4(texture(_ColorBuffer, vUv).rgb * _SunColor.rgb, 0.0); }
