let wasPressed = false;

export const recordPress = () => {
  wasPressed = true;
};

/** Whether anything was pressed since the app started. */
export const hasPressed = () => wasPressed;
