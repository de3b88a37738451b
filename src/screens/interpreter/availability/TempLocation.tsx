import { useState } from 'react';
import { SceneFrame, useLoadFailure, useLoadOnReturn } from '@/components';
import { askFirst } from '@/core/askFirst';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { tempLocation, type TempLocation as Location } from '@/store/tempLocation';
import type { Period } from './AddressSelector';
import { PeriodList } from './PeriodList';
import { toTypeIds } from './periodTypes';

const toRequest = ({ selectedBookingTypes, ...place }: Period) => ({
  ...place,
  booking_types: toTypeIds(selectedBookingTypes),
});

/** The places from which the interpreter temporarily works. */
export function TempLocation() {
  const { data, loading, isFetching } = useStore((state) => state.tempLocation);
  const { getTempLocations, newTempLocation, updateTempLocation, deleteTempLocation } =
    useActions(tempLocation);
  const [selectedId, setSelectedId] = useState<number>();
  useLoadOnReturn(getTempLocations);
  const loadError = useLoadFailure('TEMPLOC_GET_TEMP_LOCATION');
  const selected = data.find(({ id }) => id === selectedId);

  const remove = () => {
    if (!selected) return;
    const confirm = () => {
      deleteTempLocation(selected.id);
      setSelectedId(undefined);
    };
    askFirst(get('CONFIRM_DELETE'), confirm, { isDestructive: true });
  };

  const openForm = (saved?: Location) => {
    const types: string[] | undefined = saved?.booking_types;
    Router.open('addressSelector', {
      subject: `temporary location ${saved?.id ?? ''}`,
      title: get('SET_TIMES'),
      instruction: get('ADDRESS_LOCATION_SELECTOR_HEADER'),
      item: saved && { ...saved, bookingTypes: types?.map((booking_type) => ({ booking_type })) },
      onFinished: (period: Period, formId: string) => {
        if (saved) updateTempLocation({ shown: saved, data: toRequest(period) }, formId);
        else newTempLocation(toRequest(period), formId);
      },
      onDelete: saved && remove,
    });
  };

  return (
    <SceneFrame>
      <PeriodList
        periods={data}
        selectedId={selectedId}
        onPress={setSelectedId}
        onAdd={() => openForm()}
        actions={[
          { name: 'UPDATE', onPress: () => openForm(selected) },
          { name: 'DELETE', onPress: remove },
        ]}
        addButtonBottom={80}
        isLoading={loading || isFetching}
        onRefresh={getTempLocations}
        error={data.length ? undefined : loadError}
      />
    </SceneFrame>
  );
}
