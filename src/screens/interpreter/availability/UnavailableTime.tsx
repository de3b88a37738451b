import { useCallback, useEffect, useEffectEvent, useMemo, useState } from 'react';
import { BusySpinner, SceneFrame, LightBoxModal, useLoadFailure } from '@/components';
import { get } from '@/i18n';
import { app } from '@/store/app';
import { useActions, useStore } from '@/store/kit/useStore';
import { unavailableTime } from '@/store/unavailableTime';
import type { UnavailablePeriod } from '@/store/unavailableTime';
import { PeriodList, type ListedPeriod } from './PeriodList';
import { periodTypeNames } from './periodTypes';
import { useUnavailableTimes } from './useUnavailableTimes';

const listed = (period: UnavailablePeriod): ListedPeriod => {
  const types = (period.translator_unavailable_booking_types ?? []).map(
    (type) => type.booking_type,
  );
  const names = types.length ? ` ${periodTypeNames(types).join(',')}` : '';
  return {
    id: period.id,
    from: period.unavailable_from,
    to: period.unavailable_until,
    note: `${get('BOOKING_TYPES')}:${names}`,
  };
};

/** The times in which an interpreter takes no bookings. */
export function UnavailableTime() {
  const { data, isFetching } = useStore((state) => ({
    data: state.unavailableTime.data,
    isFetching: state.unavailableTime.isFetching,
  }));
  const { getUnavailableTime } = useActions(unavailableTime);
  const { routeChange } = useActions(app);
  const { add, edit, remove } = useUnavailableTimes();
  const [chosenId, setChosenId] = useState<number>();
  const start = useEffectEvent(() => void getUnavailableTime());
  useEffect(() => start(), []);
  const error = useLoadFailure(data, isFetching);

  const chosen = data.find(({ id }) => id === chosenId);
  const chooseNone = () => setChosenId(undefined);
  const toggle = useCallback(
    (id: number) => setChosenId((held) => (held === id ? undefined : id)),
    [],
  );

  return (
    <LightBoxModal>
      <SceneFrame>
        <PeriodList
          periods={useMemo(() => data.map(listed), [data])}
          chosenId={chosenId}
          onPress={toggle}
          onAdd={() => {
            add();
            // From here the way back leads to the profile.
            routeChange('profile');
          }}
          actions={[
            { name: 'DELETE', onPress: () => chosen && remove(chosen.id, chooseNone) },
            { name: 'UPDATE', onPress: () => chosen && edit(chosen, chooseNone) },
          ]}
          isLoading={isFetching}
          onRefresh={getUnavailableTime}
          error={error}
          emptyText={get('NO_DATA')}
        />
        <BusySpinner when={(state) => state.unavailableTime.loading} />
      </SceneFrame>
    </LightBoxModal>
  );
}
