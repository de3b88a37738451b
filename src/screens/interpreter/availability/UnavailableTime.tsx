import { useCallback, useState } from 'react';
import {
  BusySpinner,
  LightBoxModal,
  SceneFrame,
  useLoadFailure,
  useLoadOnReturn,
} from '@/components';
import { get } from '@/i18n';
import { app } from '@/store/app';
import { useActions, useStore } from '@/store/kit/useStore';
import { unavailableTime, type UnavailablePeriod } from '@/store/unavailableTime';
import { PeriodList, type ListedPeriod } from './PeriodList';
import { toTypeOptions } from './periodTypes';
import { useUnavailableTimes } from './useUnavailableTimes';

const toListedPeriod = (period: UnavailablePeriod): ListedPeriod => {
  const types = period.translator_unavailable_booking_types.map(({ booking_type }) => booking_type);
  const names = toTypeOptions(types).map(({ name }) => name);
  return {
    id: period.id,
    from: period.unavailable_from,
    to: period.unavailable_until,
    note: `${get('BOOKING_TYPES')}: ${names}`.trimEnd(),
  };
};

export function UnavailableTime() {
  const { data, isFetching } = useStore((state) => ({
    data: state.unavailableTime.data,
    isFetching: state.unavailableTime.isFetching,
  }));
  const { getUnavailableTime } = useActions(unavailableTime);
  const { routeChange } = useActions(app);
  const { add, edit, remove } = useUnavailableTimes();
  const [selectedId, setSelectedId] = useState<number>();
  useLoadOnReturn(getUnavailableTime);
  const error = useLoadFailure('UNAVAILABLETIME_GET_UNAVAILABLE_TIME');

  const selected = data.find(({ id }) => id === selectedId);
  const clearSelection = () => setSelectedId(undefined);
  const toggle = useCallback(
    (id: number) => setSelectedId((current) => (current === id ? undefined : id)),
    [],
  );

  return (
    <LightBoxModal>
      <SceneFrame>
        <PeriodList
          periods={data.map(toListedPeriod)}
          selectedId={selectedId}
          onPress={toggle}
          onAdd={() => {
            add();
            // Make Back return from the form to the profile.
            routeChange('profile');
          }}
          actions={[
            { name: 'DELETE', onPress: () => selected && remove(selected.id, clearSelection) },
            { name: 'UPDATE', onPress: () => selected && edit(selected, clearSelection) },
          ]}
          isLoading={isFetching}
          onRefresh={getUnavailableTime}
          error={error}
        />
        <BusySpinner when={(state) => state.unavailableTime.loading} />
      </SceneFrame>
    </LightBoxModal>
  );
}
