import { platform } from '@/platform/device';

/** Which app something was done in, as the back-end notes it. */
export const origin = platform === 'ios' ? 'qm-mobile-ios' : 'qm-mobile-android';
