/** Measuring holds a page up at each new frame. Its navigators tell what the device covers of theirs. */
export { Fragment as FrameArea } from 'react';
