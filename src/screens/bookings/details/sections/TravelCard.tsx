/*
 * Shows an interpreter how the travel to a booking is made, how long it takes and how far it is.
 * Missing time or distance reads as 0.
 */
import { get } from '@/i18n';
import { Box, Detail, type Section } from './parts';

export const TravelCard: Section = ({ details }) => {
  const { isTranslator, getTravelTime: travel, showTraveledBy: mode } = details;
  // Inconvenience time gets a row only if the salary settings pay for it and it isn't empty. It is
  // turned into a number and rounded to two decimals: 1.3333 becomes 133.33, then 133, then 1.33.
  const { salarySettings, inconvenienceTime } = details;
  if (!isTranslator || !travel) return null;
  const isInconveniencePaid = !!salarySettings?.travel_setting?.pay_inconvenience_travel_time;
  return (
    <Box>
      <Detail icon={mode.icon} title={mode.title} subTitle={get('MODE')} />
      <Detail
        icon="time-outline"
        title={`${travel.travel_time ?? 0} min`}
        subTitle={get('TRAVEL_TIME')}
      />
      <Detail
        icon="compass-outline"
        title={`${travel.travel_distance ?? 0} km`}
        subTitle={get('NUM_KM')}
      />
      {isInconveniencePaid && !!inconvenienceTime && (
        <Detail
          icon="time-outline"
          title={`${Math.round(Number(inconvenienceTime) * 100) / 100} ${get('HOUR')}`}
          subTitle={get('INCONVENIENCE_TRAVEL_TIME')}
        />
      )}
    </Box>
  );
};
