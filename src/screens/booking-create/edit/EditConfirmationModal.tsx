import {
  Button,
  CardButtons,
  CardText,
  CardTitle,
  MessageCard,
  QuietButton,
  useAnswer,
} from '@/components';
import { get } from '@/i18n';

type Props = {
  isPassedLateCancellation: boolean;
  isFewTranslatorsMatching: boolean;
  proceed: () => void;
};

/** The scene below has to be in front again before it is left. */
const SCENE_CLOSES = 500;

const reasonFor = ({ isPassedLateCancellation: isLate, isFewTranslatorsMatching: isFew }: Props) =>
  [isLate && 'PASSED_LATE_CANCELLATION_LIMIT', isFew && 'FEW_INTERPRETERS_MATCHING']
    .filter(Boolean)
    .join('_AND_');

/** Asks whether a change is wanted that has a price, or may find nobody. */
export function EditConfirmationModal(props: Props) {
  const answer = useAnswer();
  const reason = reasonFor(props);
  return (
    <MessageCard icon="alert-circle">
      <CardTitle>{`${get('EDIT_BOOKING_CONFIRMATION_TITLE')}:`}</CardTitle>
      {!!reason && <CardText tag="h3">{get(reason)}</CardText>}
      <CardButtons>
        <Button
          round
          size="large"
          textColor="light"
          title={get('OK')}
          onPress={() => answer(() => void setTimeout(props.proceed, SCENE_CLOSES))}
        />
        <QuietButton title={get('CANCEL')} onPress={() => answer()} />
      </CardButtons>
    </MessageCard>
  );
}
