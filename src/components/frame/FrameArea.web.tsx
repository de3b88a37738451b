/**
 * Measuring would slow down each new frame on web. The web navigators provide the insets instead.
 */
export { Fragment as FrameArea } from 'react';
