texture _MainTex white
texture _BlurTex white
texture _RandomMap white
vector _Blur2dCenter 0.5 0.5 0 0
// How much of the way to the centre is streaked, and how far that is inside the picture.
vector _BlurParam 0 0.5 0 0
colour _BlurColor 0.5 0.5 0.5 1
int _BlurSampleCount 8
// A ring around the centre: where it fades in and over how far, where it fades out and over how far.
vector _MaskFadeParam 0 0.2 0.7 1
float _MaskAnimeScale 0.25
float _NoiseScale 1

pass Streak
include parts/screen
include parts/streaks
void main() { oColour = Streaks(_BlurParam.x); }

pass StreakUnevenly
include parts/screen
include parts/streaks
void main() {
    vec2 way = normalize(vUv - _Blur2dCenter.xy + 1e-6);
    oColour = Streaks(_BlurParam.x * 2.0 * texture(_RandomMap, way * 0.25 * _NoiseScale).r);
}

pass Mix
include parts/screen
void main() {
    float weight = _BlurColor.a * smoothstep(-0.25, 0.0, _BlurParam.y);  // it leaves as its centre does
    oColour = mix(texture(_MainTex, vUv), texture(_BlurTex, vUv) * vec4(_BlurColor.rgb * 2.0, 1.0), weight);
}

pass MixThroughMask
include parts/screen
void main() {
    // The ring grows with the streaks.
    float away = distance(vUv, _Blur2dCenter.xy) / (1.0 + _MaskAnimeScale * _BlurParam.x * 8.0);
    vec2 fades = clamp((away - _MaskFadeParam.xz) / max(_MaskFadeParam.yw, 1e-4), 0.0, 1.0);
    float weight = _BlurColor.a * smoothstep(-0.25, 0.0, _BlurParam.y) * fades.x * (1.0 - fades.y);
    oColour = mix(texture(_MainTex, vUv), texture(_BlurTex, vUv) * vec4(_BlurColor.rgb * 2.0, 1.0), weight);
}
