/*
 * Shows what was asked for in a booking, with its length, gender and countries, and its present
 * status. A gender list such as "male,female" is looked up as MALE and FEMALE and joined with a
 * comma. Without codes the result is an empty string, for which `Row` draws nothing.
 */
import { handleDuration } from '@/core/appHelpers';
import { BookingType } from '@/core/constants';
import { get } from '@/i18n';
import type { Section } from './props';
import { Row } from './Row';

/** "male,female" in the user's words. */
const genderText = (codes: string | null | undefined) =>
  (codes ?? '')
    .split(',')
    .filter(Boolean)
    .map((code) => get(code.trim().toUpperCase()))
    .join(', ');

/** What was ordered, and what became of it. */
export const WishRows: Section = ({ details }) => {
  const { booking, showStatus, handleCountriesName } = details;
  // A missing `duration` is formatted as 0. `countries_required` only changes the wording, from
  // nice to have to preferred, and matters only if there are country names to show.
  const { type, duration, gender, countries_required } = booking;
  return (
    <>
      {type !== BookingType.convey && (
        <Row
          icon="hourglass-outline"
          title={handleDuration(duration ?? 0)}
          subTitle={get('DURATION')}
        />
      )}
      <Row icon="male-female-outline" title={genderText(gender)} subTitle={get('GENDER')} />
      <Row icon="flag-outline" title={showStatus} subTitle={get('STATUS')} />
      {!!handleCountriesName && (
        <>
          <Row icon="globe-outline" title={get('COUNTRIES')} subTitle={handleCountriesName} />
          <Row
            icon="globe-outline"
            title={get('COUNTRIES_PREFFERENCES')}
            subTitle={get(
              countries_required ? 'PREFERE_DIALECT_FOR_COUNTRY' : 'COUNTRY_NICE_TO_HAVE',
            )}
          />
        </>
      )}
    </>
  );
};
