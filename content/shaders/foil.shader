// The frame of a rare card: now and then a gleam runs across the screen and lights what is bright in it.
queue Transparent
texture _MainTex white
colour _Gleam 1 1 1 0.6
global float _Time

pass Base
blend Alpha
depthwrite Off
cull Off
vertex
out vec2 vUv;
out vec4 vColour;
out float vAcross;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv;
    vColour = vec4(aColour.rgb * aColour.a, aColour.a);
    vAcross = (gl_Position.x - gl_Position.y) / gl_Position.w * 0.5 - fract(_Time * 0.3);
}
fragment
in vec2 vUv;
in vec4 vColour;
in float vAcross;
void main() {
    vec4 colour = texture(_MainTex, vUv) * vColour;
    float gleam = (1.0 - smoothstep(0.0, 0.06, abs(fract(vAcross) - 0.5))) * _Gleam.a * smoothstep(0.3, 0.6, max(colour.r, colour.b));
    oColour = vec4(mix(colour.rgb, _Gleam.rgb * colour.a, gleam), colour.a);
}
