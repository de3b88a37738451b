import { useState } from 'react';
import { MultiplePicker, Row } from '@/components';
import { AppStore } from '@/core/appStore';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useLoaded } from '@/store/kit/useLoaded';
import { UserService } from '@/store/user/service';
import { summarize } from './summarize';

/** An option to show the bookings of one user, or of all. */
export type Colleague = { value: number; label: string };

export const ownBookings = (): Colleague => ({
  value: AppStore.getState().user.userDetails!.id,
  label: get('MY_BOOKING'),
});

const ALL_COLLEAGUES_ID = 99;

type Props = { chosen: Colleague[]; onChoose: (chosen: Colleague[]) => void };

export function ColleaguesRow({ chosen, onChoose }: Props) {
  const { data: department, failure, reload } = useLoaded(UserService.departmentCustomers);
  const [isOpen, setOpen] = useState(false);
  const me = ownBookings();
  const options: Colleague[] = department
    ? [
        { value: ALL_COLLEAGUES_ID, label: get('ALL') },
        me,
        ...department.customers
          .filter(({ id }) => id !== me.value)
          .map(({ id, name }) => ({ value: id, label: name })),
      ]
    : [];
  const open = () => {
    if (failure) reload();
    setOpen(true);
  };
  return (
    <>
      <Row
        title={get('SELECT_USERS')}
        // If no colleagues are selected, the list shows the bookings of all of them.
        value={summarize(chosen.map(({ label }) => label)) ?? get('ALL')}
        onPress={open}
      />
      <MultiplePicker
        visible={isOpen}
        title={get('CUSTOMERS')}
        options={options}
        initialValues={chosen}
        color={theme.colors.primary}
        callbackSelectedValues={(people) => {
          onChoose(people);
          setOpen(false);
        }}
        callbackCancel={() => setOpen(false)}
      />
    </>
  );
}
