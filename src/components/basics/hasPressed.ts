let wasPressed = false;

export const recordPress = () => {
  wasPressed = true;
};

/**
 * Whether the user has pressed anything since the app started. Before that, there are no double
 * taps to guard against.
 */
export const hasPressed = () => wasPressed;
