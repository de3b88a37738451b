import { get } from '@/i18n';
import { openFile } from '@/platform/files';
import { showOutcome } from './outcomes';

/** Shows a fetched file. What a phone says that has nothing to show it with is for developers. */
export const openFetched = (path: string, mimeType?: string): Promise<void> =>
  openFile(path, mimeType).catch(() => showOutcome('warning', get('SOMETHING_WENT_WRONG')));
