// The ghost of a model with a MotionController.
include parts/blended_figure
