import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { centeredContent, SceneFrame, Tabs, useLoadOnReturn } from '@/components';
import { getInfo } from '@/core/config';
import type { Id } from '@/core/http/endpoints';
import { get } from '@/i18n';
import { isTablet } from '@/platform/device';
import { useActions } from '@/store/kit/useStore';
import { translators } from '@/store/translators';
import { user } from '@/store/user';
import { OrderSpinner } from '../parts/OrderSpinner';
import { AdvanceBookingTypeSelector } from './AdvanceBookingTypeSelector';
import {
  EmergencyBooking,
  EmergencyBookingTablets,
  INITIAL_MINUTES_ON_TABLETS,
} from './EmergencyBooking';
import { copiedPreferences } from './interpreterPreferences';
import type { Prefills } from './newOrder';
import { NormalBooking } from './NormalBooking';
import { useOrder } from './useOrder';

type Props = {
  /** Shows the form for immediate bookings. */
  emergency?: boolean;
  /** The copied values, if the order is a copy of an earlier booking. */
  prefills?: Prefills;
  copyOf?: Id;
};

export function Booking({ emergency = false, ...copy }: Props) {
  const isOnTablet = emergency && isTablet();
  const { getTrainings, getUserDetails } = useActions(user);
  const { getTranslatorLevels } = useActions(translators);
  useLoadOnReturn(() => {
    // Reload the profile: its default interpreter levels may have been changed on another device.
    getUserDetails();
    getTrainings();
    if (getInfo('BOOK_SPECIFIC_LEVEL')) getTranslatorLevels();
  });

  return (
    <SceneFrame showHeaderBar={!isOnTablet}>
      {emergency ? <Immediate isOnTablet={isOnTablet} /> : <Planned {...copy} />}
      <OrderSpinner />
    </SceneFrame>
  );
}

function Immediate({ isOnTablet }: { isOnTablet: boolean }) {
  const order = useOrder({
    subject: 'immediate order',
    kind: 'immediate',
    defaults: isOnTablet ? { duration: INITIAL_MINUTES_ON_TABLETS } : undefined,
  });
  return isOnTablet ? <EmergencyBookingTablets {...order} /> : <EmergencyBooking {...order} />;
}

/**
 * Planned bookings have a normal and an advanced tab. Each keeps its values while the other is
 * open.
 */
function Planned({ prefills = {}, copyOf = '' }: Omit<Props, 'emergency'>) {
  const [isNormal, setNormal] = useState(true);
  const normal = useOrder({ subject: `order ${copyOf}`, kind: 'normal', prefills });
  // If the order is a copy of a booking, the advanced tab only copies the requested gender and
  // levels of the interpreter.
  const advanced = useOrder({
    subject: `advanced order ${copyOf}`,
    kind: null,
    defaults: { preferences: copiedPreferences(prefills) },
  });
  return (
    <NormalBooking
      {...(isNormal ? normal : advanced)}
      tabs={
        <View style={styles.tabs}>
          <Tabs
            leftTabText={get('NORMAL_BOOKING')}
            rightTabText={get('ADVANCE_BOOKING')}
            leftTabActive={isNormal}
            rightTabActive={!isNormal}
            leftTabPress={() => setNormal(true)}
            rightTabPress={() => setNormal(false)}
          />
        </View>
      }
    >
      {!isNormal && <AdvanceBookingTypeSelector form={advanced.form} />}
    </NormalBooking>
  );
}

const styles = StyleSheet.create({
  tabs: { ...centeredContent, padding: 10 },
});
