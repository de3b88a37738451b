import { useState } from 'react';
import { FormButtons, Text } from '@/components';
import { dayjs } from '@/core/dates';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { fieldStyles } from './fieldStyles';
import { ReportFrame } from './ReportFrame';
import { Section } from './Section';
import { TimeField } from './TimeField';

const nothing = () => {};

/** When a session began and ended. No screen opens it, and nobody takes what is entered here. */
export function SessionTime({ data }: { data: Pick<Booking, 'id'> }) {
  const [times, setTimes] = useState(() => {
    const now = dayjs().format('HH:mm');
    return { start: now, end: now };
  });
  return (
    <ReportFrame
      title={`${get('BOOKING_ID')}: ${data.id}`}
      isTitleTranslationCode={false}
      footer={<FormButtons title="SAVE" onPress={nothing} />}
    >
      <Section title={get('OTHER_TIME')}>
        <Text style={fieldStyles.label}>{get('ENTER_START_END_TIME')}</Text>
        <TimeField
          label={get('START_TIME')}
          value={times.start}
          onChange={(start) => setTimes({ ...times, start })}
        />
        <TimeField
          label={get('END_TIME')}
          value={times.end}
          onChange={(end) => setTimes({ ...times, end })}
        />
      </Section>
    </ReportFrame>
  );
}
