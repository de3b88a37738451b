/*
 * Draws the journey part of a report: the mode, the travel time and, where they apply, a distance
 * and a time at inconvenient hours. All values live in the parent, and each field hands back just
 * the key it changed.
 */
import { Text } from '@/components';
import { minutesOf } from '@/core/clockTimes';
import { TravelMode } from '@/core/constants';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { SalaryItem } from '@/store/bookings/records';
import type { Entered } from './combinedReport';
import { DistanceField } from './DistanceField';
import { fieldStyles } from './fieldStyles';
import { inconvenientTime } from './inconvenience';
import { ModeChoice } from './ModeChoice';
import { TimeField } from './TimeField';

/** Minutes that look like hours typed into the wrong place. */
export const FEW_MINUTES = 3;

type Props = {
  entered: Entered;
  /**
   * Gets a partial record, which the parent must merge into what it holds; replacing the whole
   * would lose the other fields.
   */
  onChange: (changes: Partial<Entered>) => void;
  /** Paid besides the journey, for its part in inconvenient hours. */
  inconvenience?: SalaryItem;
};

const warnOfFew = (min: number) =>
  setTimeout(
    () => showAlert(get('APP_NAME'), get('MODE_OF_TRANSPORT_LESS_OR_EQUAL_3MINS', { min })),
    500,
  );

export const TravelFields = ({ entered, onChange, inconvenience }: Props) => (
  <>
    <Text style={fieldStyles.label}>{get('INDICATE_TRAVEL_TIME')}</Text>
    <ModeChoice value={entered.mode} onChange={(mode) => onChange({ mode })} />
    <TimeField
      label={get('TRAVEL_TIME')}
      value={entered.travelTime}
      onChange={(travelTime) => {
        // The time is handed on before it is checked, so the warning informs without holding
        // anything back.
        onChange({ travelTime });
        // The limit itself counts as few: "00:03" warns, "00:04" doesn't.
        if (minutesOf(travelTime) <= FEW_MINUTES) warnOfFew(minutesOf(travelTime));
      }}
    />
    {entered.mode === TravelMode.car && (
      <DistanceField value={entered.distance} onChange={(distance) => onChange({ distance })} />
    )}
    {inconvenience && (
      <TimeField
        label={get('INCONVENIENCE_TRAVEL_TIME')}
        value={entered.inconvenient ?? inconvenientTime(inconvenience)}
        onChange={(inconvenient) => onChange({ inconvenient })}
      />
    )}
  </>
);
