import { useCallback, useEffect, useState } from 'react';
import { BusySpinner, LightBoxModal, SceneFrame, useLoadFailure } from '@/components';
import { askFirst } from '@/core/askFirst';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { app } from '@/store/app';
import { useActions, useStore } from '@/store/kit/useStore';
import { tempLocation, type TempLocation as Location } from '@/store/tempLocation';
import { unavailableTime, type UnavailablePeriod } from '@/store/unavailableTime';
import { periodTypesOf, typesToSend, type Period } from './AddressSelector';
import { PeriodList, type ListedPeriod } from './PeriodList';

const toListedPeriod = (period: UnavailablePeriod): ListedPeriod => {
  const types = period.translator_unavailable_booking_types.map(({ booking_type: type }) => type);
  const names = periodTypesOf(types).map(({ name }) => name);
  return {
    id: period.id,
    from: period.unavailable_from,
    to: period.unavailable_until,
    note: `${get('BOOKING_TYPES')}: ${names}`.trimEnd(),
  };
};

/** The times at which the interpreter takes no bookings. */
export function UnavailableTime() {
  const { data, isFetching } = useStore((state) => ({
    data: state.unavailableTime.data,
    isFetching: state.unavailableTime.isFetching,
  }));
  const { getUnavailableTime } = useActions(unavailableTime);
  const { routeChange } = useActions(app);
  const { add, edit, remove } = useUnavailableTimes();
  const [selectedId, setSelectedId] = useState<number>();
  useEffect(() => void getUnavailableTime(), [getUnavailableTime]);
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
            // Set the current route, so that Back leads from the form to the profile.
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

const formTexts = () => ({
  title: get('SET_TIMES'),
  instruction: get('ADDRESS_TIME_SELECTOR_HEADER'),
});

/** Opens the forms to add, change and delete an unavailable time. */
export function useUnavailableTimes() {
  const { newUnavailableTime, updateUnavailableTime, deleteUnavailableTime } =
    useActions(unavailableTime);
  const userId = useStore(({ user }) => user.userDetails?.id);

  const bodyOf = (period: Period) => ({
    translator_id: userId!,
    address: period.address ?? '',
    unavailable_from: period.from,
    unavailable_until: period.to,
    description: period.description ?? '',
    booking_types: typesToSend(period.selectedBookingTypes),
  });

  const add = () => {
    CrashReporter.logScreenWithAction('Add Unavailable Time');
    Router.open('addressSelector', {
      ...formTexts(),
      subject: 'unavailable time',
      onFinished: (period: Period, formId: string) => newUnavailableTime(bodyOf(period), formId),
    });
  };

  const remove = (id: number, onDeleted?: () => void) => {
    CrashReporter.logScreenWithAction('Delete Unavailable Time');
    askToDelete(() => {
      deleteUnavailableTime(id);
      onDeleted?.();
    });
  };

  const edit = (stored: UnavailablePeriod, onDeleted?: () => void) => {
    CrashReporter.logScreenWithAction('Edit Unavailable Time');
    const bookingTypes = stored.translator_unavailable_booking_types;
    Router.open('addressSelector', {
      ...formTexts(),
      subject: `unavailable time ${stored.id}`,
      item: {
        address: stored.address,
        from: stored.unavailable_from,
        to: stored.unavailable_until,
        description: stored.description,
        bookingTypes,
      },
      onFinished: (period: Period, formId: string) =>
        updateUnavailableTime({ shown: stored, data: bodyOf(period) }, formId),
      onDelete: () => remove(stored.id, onDeleted),
    });
  };

  return { add, edit, remove };
}

const fieldsOf = ({ selectedBookingTypes, ...place }: Period) => ({
  ...place,
  booking_types: typesToSend(selectedBookingTypes),
});

/** The places where the interpreter temporarily works from. */
export function TempLocation() {
  const { data, loading } = useStore((state) => state.tempLocation);
  const { getTempLocations, newTempLocation, updateTempLocation, deleteTempLocation } =
    useActions(tempLocation);
  const [selectedId, setSelectedId] = useState<number>();
  useEffect(() => void getTempLocations(), [getTempLocations]);
  const error = useLoadFailure('TEMPLOC_GET_TEMP_LOCATION');
  const selected = data.find(({ id }) => id === selectedId);

  const remove = () =>
    selected &&
    askToDelete(() => {
      deleteTempLocation(selected.id);
      setSelectedId(undefined);
    });

  const edit = (location?: Location) => {
    const types: string[] | undefined = location?.booking_types;
    Router.open('addressSelector', {
      subject: `temporary location ${location?.id ?? ''}`,
      title: get('SET_TIMES'),
      instruction: get('ADDRESS_LOCATION_SELECTOR_HEADER'),
      item: location && {
        ...location,
        bookingTypes: types?.map((booking_type) => ({ booking_type })),
      },
      onFinished: (period: Period, formId: string) => {
        if (location) updateTempLocation({ shown: location, data: fieldsOf(period) }, formId);
        else newTempLocation(fieldsOf(period), formId);
      },
      onDelete: location && remove,
    });
  };

  return (
    <SceneFrame>
      <PeriodList
        periods={data}
        selectedId={selectedId}
        onPress={setSelectedId}
        onAdd={() => edit()}
        actions={[
          { name: 'UPDATE', onPress: () => edit(selected) },
          { name: 'DELETE', onPress: () => void remove() },
        ]}
        addButtonBottom={80}
        isLoading={loading}
        onRefresh={getTempLocations}
        // Only show an error if the list is empty: `error` can also be about a rejected change,
        // which has shown its own message.
        error={data.length ? undefined : error}
      />
    </SceneFrame>
  );
}

const askToDelete = (onYes: () => void) =>
  askFirst(get('CONFIRM_DELETE'), onYes, { isDestructive: true });
