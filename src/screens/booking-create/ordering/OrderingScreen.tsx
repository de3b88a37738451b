import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { centeredContent, SceneFrame, Tabs, useLoadOnReturn } from '@/components';
import { getInfo } from '@/core/appHelpers';
import { get } from '@/i18n';
import { isTablet } from '@/platform/device';
import { useActions } from '@/store/kit/useStore';
import { translators } from '@/store/translators';
import { user } from '@/store/user';
import { OrderSpinner } from '../parts/OrderSpinner';
import { EmergencyBooking, EmergencyBookingTablets, usualDuration } from './EmergencyBooking';
import { copiedWishes, type Prefills } from './newOrder';
import { AdvanceBookingTypeSelector, NormalBooking } from './OrderingForm';
import { useOrder } from './useOrder';

type Props = {
  /** An interpreter is needed at once. */
  emergency?: boolean;
  /** What the order takes over from another booking. */
  prefills?: Prefills;
};

/** Where a customer orders an interpreter. */
export function Booking({ emergency = false, prefills }: Props) {
  const isOnTablet = emergency && isTablet();
  const { getTrainings, getUserDetails } = useActions(user);
  const { getTranslatorLevels } = useActions(translators);
  useLoadOnReturn(
    emergency ? ['subEmergencyBooking'] : ['subCustomerBooking', 'createBookingFromClone'],
    () => {
      // Another phone may have changed whom the customer usually asks for.
      getUserDetails();
      getTrainings();
      if (getInfo('BOOK_SPECIFIC_LEVEL')) getTranslatorLevels();
    },
  );

  return (
    <SceneFrame showHeaderBar={!isOnTablet}>
      {emergency ? <Immediate isOnTablet={isOnTablet} /> : <Planned prefills={prefills} />}
      <OrderSpinner />
    </SceneFrame>
  );
}

type PanelProps = { isOnTablet: boolean };

const Immediate = ({ isOnTablet }: PanelProps) => {
  const order = useOrder('immediate', isOnTablet ? { duration: usualDuration } : {});
  return isOnTablet ? <EmergencyBookingTablets {...order} /> : <EmergencyBooking {...order} />;
};

/**
 * Both tabs keep what was entered while the other is in front. Of another booking, the advanced one takes
 * over whom it asks for.
 */
function Planned({ prefills = {} }: { prefills?: Prefills }) {
  const [isNormal, setNormal] = useState(true);
  const normal = useOrder('normal', {}, prefills);
  const advance = useOrder(null, { wishes: copiedWishes(prefills) });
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
