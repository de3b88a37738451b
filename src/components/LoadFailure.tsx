import { EmptyState } from './EmptyState';

type Props = { reason?: string; onRetry: () => void };

/** Stands in place of a form whose record couldn't be read. A `RecordList` says it by itself. */
export const LoadFailure = ({ reason, onRetry }: Props) =>
  reason !== undefined && <EmptyState text={reason} onPress={onRetry} />;
