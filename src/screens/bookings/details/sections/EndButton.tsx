import { BookingActions } from '@/core/constants';
import { nextStep } from '../../card/menuEntries';
import { NextStep } from '../../card/NextStep';
import type { Section } from './props';

/** Ends a session that is under way. */
export const EndButton: Section = ({ details: { booking, isMissedBooking }, actions }) => {
  const step = nextStep(booking, { isMissedBooking });
  if (step?.actionType !== BookingActions.end) return null;
  return (
    <NextStep booking={booking} callbackAction={({ actionType }) => actions.answer(actionType)} />
  );
};
