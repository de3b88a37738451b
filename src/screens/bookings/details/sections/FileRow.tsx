import { get } from '@/i18n';
import type { StoredFile } from '@/store/bookings/records';
import type { DetailsActions } from '../actions';
import { Row } from './Row';

type Props = { file: StoredFile; title?: string | null; actions: DetailsActions };

/** A file that opens in the device's viewer. */
export const FileRow = ({ file, title = file.name, actions }: Props) => (
  <Row
    icon="attach"
    title={title || get('ATTACHMENT')}
    onPress={file.path ? () => actions.onViewAttachments(file) : undefined}
  />
);
