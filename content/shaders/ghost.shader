// Afterimages: a figure as tinted tissue paper, which keeps a little of its own shades.
queue Transparent
colour _Color 1 1 1 1

pass Base
blend Alpha
depthwrite Off
vertex
out vec4 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    float shade = 0.7 + 0.3 * dot(aColour.rgb, vec3(0.3, 0.5, 0.2));
    vColour = vec4(_Color.rgb * shade, 1.0) * _Color.a;
}
fragment
in vec4 vColour;
void main() { oColour = vColour; }
