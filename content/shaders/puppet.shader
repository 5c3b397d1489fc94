// A sprite of the story's stage. _FillPhase mixes _FillColor into it. Between the heights _FadeStart and _FadeComplete,
// from 0 at the foot of the view to 1 at its top, it fades from solid to nothing; equal ones leave it whole.
queue Transparent
texture _MainTex white
colour _FillColor 0 0 0 1
float _FillPhase 0
float _FadeStart 0
float _FadeComplete 0

pass Base
blend Alpha
depthwrite Off
cull Off
vertex
out vec2 vUv;
out vec4 vColour;
out float vHeight;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv;
    vColour = vec4(aColour.rgb * aColour.a, aColour.a);
    vHeight = gl_Position.y * 0.5 + 0.5;
}
fragment
in vec2 vUv;
in vec4 vColour;
in float vHeight;
void main() {
    vec4 colour = texture(_MainTex, vUv) * vColour;
    colour.rgb = mix(colour.rgb, _FillColor.rgb * colour.a, _FillPhase);
    float span = _FadeStart - _FadeComplete;
    oColour = colour * (span == 0.0 ? 1.0 : clamp((vHeight - _FadeComplete) / span, 0.0, 1.0));
}
