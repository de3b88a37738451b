import { readFile } from 'node:fs/promises';
import type { Api } from '../api.ts';

/** Replaces the video meeting server: each address below /meeting is a room. */
export function addMeetingRoutes(api: Api) {
  const addPage = (path: string, type: string, file: string) =>
    api.on('GET', path, { access: 'public' }, async ({ reply }) =>
      reply.type(type).send(await readFile(new URL(`../pages/${file}`, import.meta.url))),
    );
  addPage('/meeting/:room', 'text/html', 'meeting.html');
  // The script with which native apps open a room. The web app opens the page itself.
  addPage('/external_api.js', 'text/javascript', 'meetingApi.js');
}
