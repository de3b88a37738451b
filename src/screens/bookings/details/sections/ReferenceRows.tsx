/*
 * Lists the references and names that belong to a booking, and for everyone but interpreters the
 * issue reports. Fields are handed to `Row` unchecked, because it draws nothing for an empty
 * title. An issue report can be pressed only if it has a path to download from.
 */
import { Config } from '@/core/config';
import { get } from '@/i18n';
import type { Section } from './props';
import { Row } from './Row';

/** What the customer's side calls it, and who is behind it. */
export const ReferenceRows: Section = ({ details, actions }) => {
  const { booking, isCustomer, isTranslator, issueFiles } = details;
  // The label comes with the booking; an empty or missing one falls back to a fixed Swedish text,
  // which doesn't go through `get`.
  const { additional_field_label } = booking;
  return (
    <>
      <Row icon="bookmark-outline" title={booking.reference} subTitle={get('REFERENCE')} />
      {isCustomer && Config.LMA === 'true' && (
        <Row icon="bookmark-outline" title={booking.lma} subTitle="LMA" />
      )}
      <Row
        icon="bookmark-outline"
        title={booking.additional_field}
        subTitle={additional_field_label || 'Tilläggsinformation'}
      />
      <Row icon="person-outline" title={booking.booker_name} subTitle={get('BOOKER_NAME')} />
      <Row icon="person-outline" title={booking.staff_name} subTitle={get('STAFF_NAME')} />
      {!isTranslator &&
        issueFiles.map(({ id, path }) => (
          <Row
            key={id}
            icon="attach"
            title={get('ISSUE_REPORT')}
            onPress={path ? () => actions.onDownloadIssueFile(path) : undefined}
          />
        ))}
    </>
  );
};
