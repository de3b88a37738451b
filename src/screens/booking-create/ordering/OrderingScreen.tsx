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
import { defaultDuration, EmergencyBooking, EmergencyBookingTablets } from './EmergencyBooking';
import { copiedPreferences, type Prefills } from './newOrder';
import { AdvanceBookingTypeSelector, NormalBooking } from './OrderingForm';
import { useOrder } from './useOrder';

type Props = {
  /** Shows the form for immediate bookings. */
  emergency?: boolean;
  /** Values copied from an earlier booking. */
  prefills?: Prefills;
  /** The id of the earlier booking. */
  copyOf?: Id;
};

/** The screen where customers order an interpreter. */
export function Booking({ emergency = false, ...copy }: Props) {
  const isOnTablet = emergency && isTablet();
  const { getTrainings, getUserDetails } = useActions(user);
  const { getTranslatorLevels } = useActions(translators);
  useLoadOnReturn(
    emergency ? ['subEmergencyBooking'] : ['subCustomerBooking', 'createBookingFromClone'],
    () => {
      // Reload the profile: its default levels may have been changed on another device.
      getUserDetails();
      getTrainings();
      if (getInfo('BOOK_SPECIFIC_LEVEL')) getTranslatorLevels();
    },
  );

  return (
    <SceneFrame showHeaderBar={!isOnTablet}>
      {emergency ? <Immediate isOnTablet={isOnTablet} /> : <Planned {...copy} />}
      <OrderSpinner />
    </SceneFrame>
  );
}

type PanelProps = { isOnTablet: boolean };

const Immediate = ({ isOnTablet }: PanelProps) => {
  const order = useOrder(
    'immediate order',
    'immediate',
    isOnTablet ? { duration: defaultDuration } : {},
  );
  return isOnTablet ? <EmergencyBookingTablets {...order} /> : <EmergencyBooking {...order} />;
};

/**
 * Two tabs, each of which keeps its values while the other one is shown. From a copied booking, the
 * advanced tab only takes gender and levels.
 */
function Planned({ prefills = {}, copyOf = '' }: Omit<Props, 'emergency'>) {
  const [isNormal, setNormal] = useState(true);
  const normal = useOrder(`order ${copyOf}`, 'normal', {}, prefills);
  const advance = useOrder(`advanced order ${copyOf}`, null, {
    preferences: copiedPreferences(prefills),
  });
  return (
    <NormalBooking
      {...(isNormal ? normal : advance)}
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
      {!isNormal && <AdvanceBookingTypeSelector form={advance.form} />}
    </NormalBooking>
  );
}

const styles = StyleSheet.create({
  tabs: { ...centeredContent, padding: 10 },
});
