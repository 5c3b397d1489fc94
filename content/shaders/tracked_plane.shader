// A surface that was found: dots and a rim. It writes depth, so that a table hides the floor's dots.
queue 1800
colour _Color 1 1 1 1

pass Base
blend Alpha
cull Off
vertex
out vec2 vPlace;
out vec2 vHalf;
void main() {
    gl_Position = ToClip(aPosition);
    vec2 scale = vec2(length(_Object[0].xyz), length(_Object[2].xyz));
    vPlace = aPosition.xz * scale;
    vHalf = 5.0 * scale;
}
fragment
in vec2 vPlace;
in vec2 vHalf;
void main() {
    vec2 toRim = vHalf - abs(vPlace);
    float soft = length(fwidth(vPlace)) * 0.5;
    float rim = 1.0 - smoothstep(-soft, soft, min(toRim.x, toRim.y) - 0.18);
    float dots = 1.0 - smoothstep(-soft, soft, length(mod(vPlace, 1.5) - 0.75) - 0.13);
    oColour = vec4(_Color.rgb, 1.0) * _Color.a * max(max(rim, dots), 0.12);
}
