/**
 * Does nothing on the web, where measuring would slow down each new frame. The web navigators set
 * the insets instead.
 */
export { Fragment as FrameArea } from 'react';
