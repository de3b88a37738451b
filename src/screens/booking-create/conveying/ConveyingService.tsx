import { useState } from 'react';
import { Button, SceneFrame } from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import { useActions } from '@/store/kit/useStore';
import { FormPage } from '../details/FormPage';
import { NewFiles } from '../details/MessageFields';
import { OrderSpinner } from '../parts/OrderSpinner';
import { newMessage, orderOf } from './fields';
import { MessageRows } from './MessageRows';

/** Orders that an interpreter phones somebody and passes on a message. */
export function ConveyingService() {
  const [form] = useState(newMessage);
  const { validateBooking } = useActions(bookings);

  const order = () => {
    CrashReporter.logScreenWithAction('Validate Booking - type: convey');
    validateBooking(orderOf(form.get(), AppStore.getState().user.tenant));
  };

  return (
    <SceneFrame>
      <FormPage
        form={form}
        onSubmit={order}
        renderButtons={(button) => (
          <Button round noMargin title={get('BOOK')} size="large" textColor="light" {...button} />
        )}
      >
        <MessageRows form={form}>
          {Config.CONVEYING_RESTRICTIONS === 'false' && <NewFiles form={form} />}
        </MessageRows>
      </FormPage>
      <OrderSpinner />
    </SceneFrame>
  );
}
