// What a scene's ArtSceneManager and its mixer do to a colour. A grey of 0.5 changes nothing; the parameters are a scale,
// something to add, and a contrast that counts from 1 on.
vec3 Adjusted(vec3 colour, vec4 adjust, vec4 parameters) {
    return (colour * adjust.rgb * 2.0 * parameters.x + parameters.y - 0.5) * max(parameters.z, 1.0) + 0.5;
}
// How much of the renderer's fog lies before a vertex that is on its way to the screen.
float FogShare(vec4 clip) { return clamp((clip.w - _SceneFogRange.x) * _SceneFogRange.y, 0.0, 1.0); }
