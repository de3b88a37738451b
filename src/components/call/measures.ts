import { moderateScale } from '@/core/scaling';

/** The height of the minimized call bar. Screens leave this space free at the bottom. */
export const barHeight = moderateScale(60);
