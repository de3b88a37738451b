/*
 * Shows the message window with three kinds of content: a text with booking ids, a question with
 * its own buttons, and HTML. Each example has a fixed height.
 */
import type { Example } from '.';
import { Button } from '../basics/Button';
import { NotificationModal } from '../overlays/NotificationModal';

export default [
  {
    title: 'A result, with the ids of a group booking',
    height: 460,
    // Passes several ids at once, to show how the window lists them.
    render: () => (
      <NotificationModal
        notificationType="success"
        title="Accepted"
        label="You will interpret at all three bookings."
        bookingIds={[48120, 48121, 48122]}
      />
    ),
  },
  {
    title: 'A question',
    height: 410,
    // The two buttons replace nothing in state: they have no handlers and only show the layout.
    // They come in a fragment because the function must return one element.
    render: () => (
      <NotificationModal
        notificationType="warning"
        label="Do you want to cancel this booking? It is too late to cancel it free of charge."
        renderButtons={() => (
          <>
            <Button title="Cancel" color="gray" textColor="light" size="large" />
            <Button title="Cancel the booking" textColor="light" size="large" />
          </>
        )}
      />
    ),
  },
  {
    title: 'A summary in HTML',
    height: 440,
    // Here the HTML carries the whole message, so neither a title nor a label is passed. The line
    // breaks inside the template text count as plain white space in HTML.
    render: () => (
      <NotificationModal
        notificationType="success"
        renderHtml={`<div style="text-align:center"><p style="font-size:20px"><b>Your booking has been created</b></p>
          <p style="font-size:15px">Booking ID</p><p style="font-size:30px">48123</p>
          <p style="font-size:15px">As requested, we have also <i>cancelled</i> booking 48119</p></div>`}
      />
    ),
  },
] satisfies Example[];
