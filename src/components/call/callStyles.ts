import { moderateScale } from '@/core/scaling';

/** The height of the minimized call bar. Screens leave this space free at the bottom. */
export const BAR_HEIGHT = moderateScale(60);

/** The colour for an accepted booking and a connected call. */
export const SUCCESS_COLOR = '#24BD8E';
