import { get } from '@/i18n';
import { Box } from './Box';
import type { Section } from './props';
import { Row } from './Row';

/** How the interpreter came. */
export const TravelCard: Section = ({ details }) => {
  const { isTranslator, getTravelTime: travel, showTraveledBy: mode } = details;
  const { salarySettings, inconvenienceTime } = details;
  if (!isTranslator || !travel) return null;
  const isInconveniencePaid = salarySettings?.travel_setting?.pay_inconvenience_travel_time;
  return (
    <Box>
      <Row icon={mode.icon} title={mode.title} subTitle={get('MODE')} />
      <Row
        icon="time-outline"
        title={`${travel.travel_time ?? 0} min`}
        subTitle={get('TRAVEL_TIME')}
      />
      <Row
        icon="compass-outline"
        title={`${travel.travel_distance ?? 0} km`}
        subTitle={get('NUM_KM')}
      />
      {isInconveniencePaid && !!inconvenienceTime && (
        <Row
          icon="time-outline"
          title={`${inconvenienceTime} ${get('HOUR')}`}
          subTitle={get('INCONVENIENCE_TRAVEL_TIME')}
        />
      )}
    </Box>
  );
};
