/** Keeps the lines of text short on tablets, so that they are easy to read. */
export const MAX_CONTENT_WIDTH = 680;

export const centeredContent = {
  width: '100%',
  maxWidth: MAX_CONTENT_WIDTH,
  alignSelf: 'center',
} as const;

/** The width of a large tablet. In wider windows, what fills the whole width keeps this width. */
export const MAX_FRAME_WIDTH = 1024;

export const centeredFrame = { ...centeredContent, maxWidth: MAX_FRAME_WIDTH } as const;
