import { useCallback, useEffect, useEffectEvent } from 'react';
import { BusySpinner, SceneFrame, RecordList, useLoadFailure } from '@/components';
import { askFirst } from '@/core/askFirst';
import { Router } from '@/core/router';
import type { AvailabilityRecord } from '@/core/sharedHelpers/availability';
import { get } from '@/i18n';
import { availableTime } from '@/store/availableTime';
import { useActions, useStore } from '@/store/kit/useStore';
import { ADD_BUTTON_ROOM, AddButton } from './AddButton';
import { ScheduleCard } from './ScheduleCard';

/** The weeks by which an interpreter works. */
export function WeeklySchedules() {
  const { data, isFetching } = useStore((state) => ({
    data: state.availableTime.data,
    isFetching: state.availableTime.isFetching,
  }));
  const { getAvailableTime, deleteAvailableTime, resetScheduleForm, setScheduleForm } =
    useActions(availableTime);
  const start = useEffectEvent(() => void getAvailableTime());
  useEffect(() => start(), []);
  const error = useLoadFailure(data, isFetching);

  const edit = useCallback(
    (schedule?: AvailabilityRecord) => {
      resetScheduleForm();
      if (schedule) setScheduleForm(schedule);
      Router.open('addAvailabletime');
    },
    [resetScheduleForm, setScheduleForm],
  );
  const remove = useCallback(
    ({ id }: AvailabilityRecord) =>
      askFirst(get('REMOVE_ALERT'), () => deleteAvailableTime(id), { isDestructive: true }),
    [deleteAvailableTime],
  );
  const draw = useCallback(
    (schedule: AvailabilityRecord) => (
      <ScheduleCard schedule={schedule} onUpdate={edit} onDelete={remove} />
    ),
    [edit, remove],
  );

  return (
    <SceneFrame>
      <RecordList
        items={data}
        renderItem={draw}
        isLoading={isFetching}
        onRefresh={getAvailableTime}
        error={error}
        endRoom={ADD_BUTTON_ROOM}
      />
      <AddButton onPress={() => edit()} />
      <BusySpinner when={(state) => state.availableTime.loading} />
    </SceneFrame>
  );
}
