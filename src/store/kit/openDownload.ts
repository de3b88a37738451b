import { get } from '@/i18n';
import { openFile } from '@/platform/files';
import { showMessage } from './messages';

/**
 * Opens a downloaded file. If that fails, shows a general message instead of the device's error.
 */
export const openDownload = (path: string, mimeType?: string): Promise<void> =>
  openFile(path, mimeType).catch(() => showMessage('warning', get('SOMETHING_WENT_WRONG')));
