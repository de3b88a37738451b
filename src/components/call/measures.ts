import { moderateScale } from '@/core/scaling';

/** How high the bar of a call is, under which a frame goes on. */
export const barHeight = moderateScale(60);
