import { useEffect, useEffectEvent, useState } from 'react';
import { SceneFrame, useLoadFailure } from '@/components';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { useActions, useStore } from '@/store/kit/useStore';
import { tempLocation } from '@/store/tempLocation';
import type { TempLocation as Location } from '@/store/tempLocation';
import type { Period } from './AddressSelector';
import { askToDelete } from './askToDelete';
import { PeriodList } from './PeriodList';
import { typesToSend } from './periodTypes';

const fieldsOf = ({ selectedBookingTypes, ...place }: Period, before?: string[]) => ({
  ...place,
  booking_types: typesToSend(selectedBookingTypes, before),
});

/** Where else an interpreter works from for a while. */
export function TempLocation() {
  const { data, loading } = useStore((state) => state.tempLocation);
  const { getTempLocations, newTempLocation, updateTempLocation, deleteTempLocation } =
    useActions(tempLocation);
  const [chosenId, setChosenId] = useState<number>();
  const start = useEffectEvent(() => void getTempLocations());
  useEffect(() => start(), []);
  const error = useLoadFailure(data, loading);
  const chosen = data.find(({ id }) => id === chosenId);

  const remove = () =>
    chosen &&
    askToDelete(() => {
      deleteTempLocation(chosen.id);
      setChosenId(undefined);
    });

  const edit = (location?: Location) => {
    const types: string[] | undefined = location?.booking_types;
    Router.open('addressSelector', {
      page: 'tempLocation',
      title: get('SET_TIMES'),
      instruction: get('ADDRESS_LOCATION_SELECTOR_HEADER'),
      item: location && {
        ...location,
        bookingTypes: types?.map((booking_type) => ({ booking_type })),
      },
      onFinished: (period: Period) => {
        if (location) updateTempLocation({ id: location.id, data: fieldsOf(period, types) });
        else newTempLocation(fieldsOf(period));
      },
      onDelete: location && remove,
    });
  };

  return (
    <SceneFrame>
      <PeriodList
        periods={data}
        chosenId={chosenId}
        onPress={setChosenId}
        onAdd={() => edit()}
        actions={[
          { name: 'UPDATE', onPress: () => edit(chosen) },
          { name: 'DELETE', onPress: () => void remove() },
        ]}
        addButtonBottom={80}
        isLoading={loading}
        onRefresh={getTempLocations}
        // A refused change ends the same spinner, and has been told.
        error={data.length ? undefined : error}
      />
    </SceneFrame>
  );
}
