import { CardButtons, CardText, MessageCard, StrongButton, useDismiss } from '@/components';
import { BookingType } from '@/core/constants';
import { get } from '@/i18n';

type Props = {
  bookingId: number;
  due: string;
  bookingType: string;
  /** Whether the customer changed the booking so late that the interpreter is paid anyway. */
  isLateWithdrawal: boolean;
};

const typeTexts: Record<string, string> = {
  [BookingType.phone]: 'TELEPHONE',
  [BookingType.physical]: 'PHYSICAL',
  [BookingType.videoJitsi]: 'VIDEO',
  [BookingType.videoSkype]: 'VIDEO',
  [BookingType.videoPhysical]: 'VIDEO_PHYSICAL_FOR_MODAL',
  [BookingType.convey]: 'CONVEYING_SERVICE',
};

const typeText = (type: string | undefined) =>
  type ? get(typeTexts[type] ?? type.toUpperCase()).toLowerCase() : '';

/** Tells interpreters that they were taken off a booking because the customer changed it. */
export function BookingCancellationModal({ bookingId, due, bookingType, isLateWithdrawal }: Props) {
  const dismiss = useDismiss();
  const when = isLateWithdrawal ? 'WITHIN' : 'PRIOR_TO';
  return (
    <MessageCard icon="alert-circle">
      <CardText tag="h3">
        {get(`INTERPRETER_WITHDRAWN_DUE_TO_CUSTOMER_CHANGE_${when}_LATE_CANCEL_TIME`, {
          bookingId,
          due_time: due,
          type: typeText(bookingType),
        })}
      </CardText>
      <CardButtons>
        <StrongButton title={get('OK')} onPress={() => dismiss()} />
      </CardButtons>
    </MessageCard>
  );
}
