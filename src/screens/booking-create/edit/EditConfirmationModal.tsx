import {
  CardButtons,
  CardText,
  CardTitle,
  MessageCard,
  QuietButton,
  StrongButton,
  useDismiss,
} from '@/components';
import { get } from '@/i18n';

type Props = {
  isPassedLateCancellation: boolean;
  isFewTranslatorsMatching: boolean;
  proceed: () => void;
};

/** Before saving, wait until this dialog has closed: saving closes the form below it. */
const CLOSE_DURATION_MS = 500;

const reasonFor = ({ isPassedLateCancellation, isFewTranslatorsMatching }: Props) =>
  [
    isPassedLateCancellation && 'PASSED_LATE_CANCELLATION_LIMIT',
    isFewTranslatorsMatching && 'FEW_INTERPRETERS_MATCHING',
  ]
    .filter(Boolean)
    .join('_AND_');

/** Asks for confirmation if the change comes too late to be free, or if few interpreters match. */
export function EditConfirmationModal(props: Props) {
  const dismiss = useDismiss();
  const reason = reasonFor(props);
  return (
    <MessageCard icon="alert-circle">
      <CardTitle>{`${get('EDIT_BOOKING_CONFIRMATION_TITLE')}:`}</CardTitle>
      {!!reason && <CardText tag="h3">{get(reason)}</CardText>}
      <CardButtons>
        <StrongButton
          title={get('OK')}
          onPress={() => dismiss(() => void setTimeout(props.proceed, CLOSE_DURATION_MS))}
        />
        <QuietButton title={get('CANCEL')} onPress={() => dismiss()} />
      </CardButtons>
    </MessageCard>
  );
}
