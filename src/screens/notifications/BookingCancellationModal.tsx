import { Button, CardButtons, CardText, MessageCard, useAnswer } from '@/components';
import { BookingType } from '@/core/constants';
import { get } from '@/i18n';

type Props = {
  bookingId: number;
  /** As the agency writes it. */
  due: string;
  bookingType: string;
  /** So late that the interpreter is paid all the same. */
  isLateWithdrawal: boolean;
};

const words: Record<string, string> = {
  [BookingType.phone]: 'TELEPHONE',
  [BookingType.physical]: 'PHYSICAL',
  [BookingType.videoJitsi]: 'VIDEO',
  [BookingType.videoSkype]: 'VIDEO',
  [BookingType.videoPhysical]: 'VIDEO_PHYSICAL_FOR_MODAL',
  [BookingType.convey]: 'CONVEYING_SERVICE',
};

const typeWord = (type: string | null | undefined) =>
  type ? get(words[type] ?? type.toUpperCase()).toLowerCase() : '';

/** Tells interpreters that they no longer match a booking that they had. */
export function BookingCancellationModal({ bookingId, due, bookingType, isLateWithdrawal }: Props) {
  const answer = useAnswer();
  const when = isLateWithdrawal ? 'WITHIN' : 'PRIOR_TO';
  return (
    <MessageCard icon="alert-circle">
      <CardText tag="h3">
        {get(`INTERPRETER_WITHDRAWN_DUE_TO_CUSTOMER_CHANGE_${when}_LATE_CANCEL_TIME`, {
          bookingId,
          due_time: due,
          type: typeWord(bookingType),
        })}
      </CardText>
      <CardButtons>
        <Button round size="large" textColor="light" title={get('OK')} onPress={() => answer()} />
      </CardButtons>
    </MessageCard>
  );
}
