import { View } from 'react-native';
import { Button, Text } from '@/components';
import { get } from '@/i18n';
import { stepStyles } from './stepStyles';

type Props = {
  cancelled?: number;
  created?: number;
  /** Gets a summary as HTML. */
  onBookingCreated: (summary: string) => void;
};

/** Thanks for the message that was ordered in place of a booking. */
export function SuccessSheet({ cancelled, created, onBookingCreated }: Props) {
  const line = (text: string, style: string) =>
    `<p style="text-align: center; ${style}">${text}</p>`;

  return (
    <View style={stepStyles.step}>
      <Text tag="h2" role="heading" style={stepStyles.title}>
        {get('CONVEY_BOOKING_CREATED')}
      </Text>
      <View style={stepStyles.divider} />
      <Text tag="h3" role="heading" style={stepStyles.title}>
        {get('THANK_YOU_FOR_YOUR_BOOKING')}
      </Text>
      <Text style={stepStyles.text}>
        {get('YOUR_PERSONAL_MESSAGE_WILL_BE_CONVEYED_TO_RECIPIENT')}
      </Text>
      <Button
        noMargin
        round
        title={get('OK')}
        color="primary"
        textColor="light"
        onPress={() =>
          onBookingCreated(
            [
              line(`<b>${get('YOUR_BOOKING_HAS_BEEN_CREATED')}</b>`, 'font-size: 20px'),
              line(get('BOOKING_ID2'), 'font-size: 15px'),
              line(`${created}`, 'font-size: 30px'),
              line(get('AS_REQUESTED_MESSAGE', { id: cancelled }), 'font-size: 15px'),
            ].join(''),
          )
        }
      />
    </View>
  );
}
