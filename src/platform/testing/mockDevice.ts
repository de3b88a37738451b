import { mkdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';

import type { EventDetails } from '../calendar';
import type { Picture } from '../camera';
import type { PickedDocument } from '../documents';
import type { LocationPermissionKind } from '../location';
import type { Mail } from '../mail';
import type { PushNotification } from '../push';

export interface PhoneEvent extends Omit<EventDetails, 'alarms'> {
  id: string;
  calendarId: string;
  title: string;
  alarms?: { absoluteDate?: string; relativeOffset?: number }[];
}

/** Made anew for each test file; the files of one process run one after the other. */
const disk = join(tmpdir(), `phone-${process.pid}`);
const documents = join(disk, 'Documents');
rmSync(disk, { recursive: true, force: true });
mkdirSync(documents, { recursive: true });

/**
 * The phone that unit tests run on. What a computer has too (files, transfers, storage) works for
 * real; what it hasn't is recorded here, where a test can look at it and change it.
 */
export const mockDevice = {
  connected: true,
  storage: new Map<string, string>(),
  secureStorage: new Map<string, string>(),
  /** The app's documents: a folder on this computer. */
  documents: pathToFileURL(documents).href,
  /** What an iPhone shows of the app in its Files. */
  files: pathToFileURL(join(disk, 'Files')).href,
  /** What an Android phone has in its Download folder. */
  downloads: [] as string[],
  /** Files shown in the system's viewer. */
  viewed: [] as string[],
  push: {
    appId: '',
    userId: '',
    enabled: false,
    permission: true,
    tags: {} as Record<string, string>,
    /** The notifications that the phone still shows. */
    shown: [] as string[],
    handlers: [] as ((event: { notification: PushNotification }) => void)[],
    /** The user opens a notification. */
    open(notification: PushNotification): void {
      mockDevice.push.handlers.forEach((handler) => handler({ notification }));
    },
  },
  crash: {
    started: false,
    userId: '',
    attributes: {} as Record<string, string>,
    lines: [] as string[],
    errors: [] as unknown[],
  },
  calendar: {
    access: true,
    ids: ['home', 'work'],
    primaryId: 'work',
    events: [] as PhoneEvent[],
    saved: 0,
  },
  location: {
    permission: 'always' as LocationPermissionKind | null,
    position: { latitude: 59.3326, longitude: 18.0649 } as {
      latitude: number;
      longitude: number;
    } | null,
  },
  /** What the user chooses when asked for a file; null: goes back. */
  picks: {
    cameraAccess: true,
    document: null as PickedDocument | null,
    picture: null as Picture | null,
  },
  sounds: [] as number[],
  mails: [] as Mail[],
  /** What an Apple Watch was told. */
  watch: [] as Record<string, unknown>[],
};
