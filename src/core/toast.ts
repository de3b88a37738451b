type Show = (text: string) => void;

let show: Show | undefined;

/** Sets the function that shows a toast. Called by the component that renders toasts. */
export const plugInToast = (showToast: Show | undefined) => {
  show = showToast;
};

/** Shows a short text at the bottom of the screen. It disappears after a moment, or on a tap. */
export const showToast: Show = (text) => show?.(text);
