/** Limits the length of lines on tablets, so that they are easy to read. */
export const MAX_CONTENT_WIDTH = 680;

/** For the content of a screen: lists, forms, and the buttons below them. */
export const centeredContent = {
  width: '100%',
  maxWidth: MAX_CONTENT_WIDTH,
  alignSelf: 'center',
} as const;
