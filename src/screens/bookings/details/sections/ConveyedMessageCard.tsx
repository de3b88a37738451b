import { get } from '@/i18n';
import { Box } from './Box';
import { conveyedOf } from './conveyed';
import type { Section } from './props';
import { Row } from './Row';

/** What is to be passed on, to whom. */
export const ConveyedMessageCard: Section = ({ details }) => {
  const conveyed = conveyedOf(details);
  if (!conveyed) return null;
  const { message, additional_info, phone } = conveyed;
  // Older orders have written that there are none.
  const instructions = additional_info === 'null' ? null : additional_info;
  return (
    <Box>
      <Row
        icon="document-text-outline"
        title={message}
        subTitle={get('MESSAGE_TO_BE_CONVEYED')}
        isBold
      />
      {!!instructions && (
        <Row
          icon="information-circle-outline"
          title={instructions}
          subTitle={get('OTHER_INSTRUCTIONS_TO_INTERPRETER')}
        />
      )}
      <Row icon="call-outline" title={phone} subTitle={get('PHONE')} />
    </Box>
  );
};
