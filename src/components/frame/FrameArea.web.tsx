/**
 * Measuring the safe area would slow down each new screen on the web. The web navigators set the
 * insets instead.
 */
export { Fragment as FrameArea } from 'react';
