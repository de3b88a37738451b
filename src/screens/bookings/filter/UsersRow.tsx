import { useEffect, useState } from 'react';
import { MultiplePicker } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Row } from '@/screens/booking-create/parts/Row';
import { settled } from '@/store/kit/settled';
import { UserService } from '@/store/user/service';
import { myself, summaryOf, type Colleague } from './colleagues';

type Props = { chosen: Colleague[]; onChoose: (chosen: Colleague[]) => void };

/** Stands for everybody of the department. */
const EVERYBODY = 99;

const load = settled(UserService.departmentCustomers);

/** Whose bookings of the department are wanted. */
export function UsersRow({ chosen, onChoose }: Props) {
  const [options, setOptions] = useState<Colleague[]>([]);
  const [isOpen, setOpen] = useState(false);
  useEffect(() => {
    let isGone = false;
    void load().then((result) => {
      if (isGone || !result.ok) return;
      const me = myself();
      const others = result.answer.customers.filter(({ id }) => id !== me.value);
      setOptions([
        { value: EVERYBODY, label: get('ALL') },
        me,
        ...others.map(({ id, name }) => ({ value: id, label: name })),
      ]);
    });
    return () => {
      isGone = true;
    };
  }, []);
  return (
    <>
      <Row
        title={get('SELECT_USERS')}
        // Without anybody the lists are those of everybody.
        value={summaryOf(chosen.map(({ label }) => label)) ?? get('ALL')}
        onPress={() => setOpen(true)}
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
