type Show = (text: string) => void;

let show: Show | undefined;

/** Whoever draws toasts plugs itself in. */
export const plugInToast = (real: Show | undefined) => {
  show = real;
};

/** A short text at the bottom of the screen, which goes by itself or when tapped. */
export const showToast: Show = (text) => show?.(text);
