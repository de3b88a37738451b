import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';

import type { EventDetails } from '../calendar';
import type { Picture } from '../camera';
import type { PickedDocument } from '../documents';
import type { LocationPermissionKind } from '../location';
import type { Mail } from '../mail';
import type { PushNotification } from '../push';

export interface StoredEvent extends Omit<EventDetails, 'alarms'> {
  id: string;
  calendarId: string;
  title: string;
  alarms?: { absoluteDate?: string; relativeOffset?: number }[];
}

/**
 * The folder with the device's files, emptied for each test file. Test files of one process run one
 * after the other, so they can share it.
 */
const disk = join(tmpdir(), `device-${process.pid}`);
const documents = join(disk, 'Documents');
rmSync(disk, { recursive: true, force: true });
mkdirSync(documents, { recursive: true });

/**
 * The device that unit tests run on. Files, requests and storage really work. Everything else is
 * recorded here, and tests can read and change it.
 */
export const mockDevice = {
  connected: true,
  storage: new Map<string, string>(),
  secureStorage: new Map<string, string>(),
  /** The cache folder for documents, as a URL. Also contains the files that the user picks. */
  documents: pathToFileURL(documents).href,
  /** Saves a file in `documents`. Returns its URL. */
  addFile(name: string, content = name): string {
    // Signing out deletes the folder.
    mkdirSync(documents, { recursive: true });
    writeFileSync(join(documents, name), content);
    return `${mockDevice.documents}/${name}`;
  },
  /** The folder that the Files app of iOS shows. */
  files: pathToFileURL(join(disk, 'Files')).href,
  downloads: [] as string[],
  viewed: [] as string[],
  push: {
    appId: '',
    userId: '',
    enabled: false,
    permission: true,
    tags: {} as Record<string, string>,
    /** Push notifications that the system still shows. */
    shown: [] as string[],
    handlers: [] as ((event: { notification: PushNotification }) => void)[],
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
    events: [] as StoredEvent[],
    /** How often events were saved. Each save gives the event a new id with this number. */
    saved: 0,
  },
  location: {
    permission: 'always' as LocationPermissionKind | null,
    position: { latitude: 59.3326, longitude: 18.0649 } as {
      latitude: number;
      longitude: number;
    } | null,
  },
  /** What the user chooses in the system's pickers. Null means that they cancel. */
  picks: {
    cameraAccess: true,
    document: null as PickedDocument | null,
    picture: null as Picture | null,
  },
  sounds: [] as number[],
  mails: [] as Mail[],
  watch: [] as Record<string, unknown>[],
};
