/*
 * Offers the fixed booking durations as a single choice, with the text of a duration's `value` as
 * its key and its `label` as what the user reads.
 */
import { BOOKING_DURATIONS } from '@/core/constants';
import type { Duration } from '../parts/options';
import { ChoiceList } from './ChoiceList';
import { PickerFrame } from './PickerFrame';
import { useSelection } from './useSelection';

type Props = { selectionsHandler: (duration: Duration) => void };

const keyOf = ({ value }: Duration) => String(value);
const titleOf = ({ label }: Duration) => label;

export function SelectDuration({ selectionsHandler }: Props) {
  const { list } = useSelection<Duration>({
    scene: 'selectDuration',
    type: 'single',
    keyOf,
    // The hook passes a list even for a single choice.
    onFinish: ([duration]) => selectionsHandler(duration),
  });
  return (
    <PickerFrame title="DURATION">
      <ChoiceList {...list} choices={BOOKING_DURATIONS} titleOf={titleOf} />
    </PickerFrame>
  );
}
