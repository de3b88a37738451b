/** Keeps the lines of text short on tablets, so that they are easy to read. */
export const MAX_CONTENT_WIDTH = 680;

export const centeredContent = {
  width: '100%',
  maxWidth: MAX_CONTENT_WIDTH,
  alignSelf: 'center',
} as const;
