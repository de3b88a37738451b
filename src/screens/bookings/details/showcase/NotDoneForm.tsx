import type { Example } from '@/components/showcase';
import { makeBooking } from '../../card/testing/bookings';
import { NotDoneForm } from '../NotDoneForm';

export default [
  {
    title: 'Before it is written',
    height: 760,
    render: () => <NotDoneForm booking={makeBooking()} onClose={() => {}} />,
  },
] satisfies Example[];
