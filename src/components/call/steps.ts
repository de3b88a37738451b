/*
 * Maps each step before the call to its picture and text keys, so that a component can look up
 * what to show by the current step.
 */
import type { ComponentType } from 'react';
import type { SvgProps } from 'react-native-svg';
import type { TextKey } from '@/i18n';
import { STEPS } from '@/store/languageLine';
import type { Step } from '@/store/languageLine/state';
import {
  ConfirmingBookingPicture,
  FindingInterpreterPicture,
  InitiatingCallPicture,
} from './pictures';

export type WaitingStep = Exclude<Step, typeof STEPS.INTERNAL_INTERPRETER>;

type StepContent = {
  Picture: ComponentType<SvgProps>;
  title: TextKey;
  subtitle: TextKey;
  /**
   * A plain string, so the compiler doesn't check it against the translation keys as it does
   * `title`.
   */
  note?: string;
};

/**
 * A new member of `Step` doesn't compile until it gets an entry here or is excluded above.
 */
export const steps: Record<WaitingStep, StepContent> = {
  [STEPS.CONFIRMING_BOOKING]: {
    Picture: ConfirmingBookingPicture,
    title: 'CONFIRM_YOUR_BOOKING',
    subtitle: 'CONFIRM_YOUR_BOOKING_MSG',
  },
  [STEPS.FINDING_INTERPRETER]: {
    Picture: FindingInterpreterPicture,
    title: 'FINDING_INTERPRETER',
    subtitle: 'FINDING_INTERPRETER_MSG',
    note: 'FINDING_INTERPRETER_NOTE',
  },
  [STEPS.INITIATE_LL_CALL]: {
    Picture: InitiatingCallPicture,
    title: 'INITIATING_YOUR_CALL',
    subtitle: 'INITIATING_YOUR_CALL_MSG',
    note: 'INITIATING_YOUR_CALL_NOTE',
  },
};
