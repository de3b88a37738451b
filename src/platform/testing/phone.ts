import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';

import type { PushNotification } from '../push';

/**
 * The phone that unit tests run on. What a computer has too (files, transfers, storage) works for
 * real; what it hasn't is recorded here, where a test can look at it and change it.
 */
export const phone = {
  connected: true,
  storage: new Map<string, string>(),
  secureStorage: new Map<string, string>(),
  /** The app's documents: a new folder on this computer. */
  documents: pathToFileURL(mkdtempSync(join(tmpdir(), 'phone-'))).href,
  /** Files shown in the system's viewer. */
  viewed: [] as string[],
  push: {
    appId: '',
    userId: '',
    enabled: false,
    permission: true,
    tags: {} as Record<string, string>,
    handlers: [] as ((event: { notification: PushNotification }) => void)[],
    /** The user opens a notification. */
    open(notification: PushNotification): void {
      phone.push.handlers.forEach((handler) => handler({ notification }));
    },
  },
  crash: {
    started: false,
    userId: '',
    attributes: {} as Record<string, string>,
    lines: [] as string[],
    errors: [] as unknown[],
  },
};
