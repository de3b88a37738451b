import { after, beforeEach } from 'node:test';
import { startDevServer } from './index.ts';
import { appSettingsFor } from './settings.ts';

/** An agency of its own for a test file, as new before each test, and the ways to ask it. */
export async function setUpServerTest() {
  const server = await startDevServer();
  const app = appSettingsFor(server.url);
  after(() => server.stop());
  beforeEach(() => server.reset());

  async function send(method: string, url: string, body?: unknown, headers: object = {}) {
    const json = { 'Content-Type': 'application/json' };
    const response = await fetch(url, {
      method,
      headers: { ...(body !== undefined && json), ...headers } as Record<string, string>,
      ...(body !== undefined && { body: typeof body === 'string' ? body : JSON.stringify(body) }),
    });
    const text = await response.text();
    return { status: response.status, body: text.startsWith('{') ? JSON.parse(text) : text };
  }

  async function form(url: string, fields: Record<string, string>) {
    const body = new FormData();
    for (const [name, value] of Object.entries(fields)) body.append(name, value);
    const response = await fetch(url, { method: 'POST', body: body as unknown as BodyInit });
    return { status: response.status, body: await response.json() };
  }

  async function signIn(username: string, password = 'interpret') {
    const { body: tenant } = await send(
      'GET',
      `${app.CONFIG_API_PATH}api/v1/tenants/${app.TENANT_ID}`,
    );
    const answer = await form(`${app.AUTH_API_PATH}api/v1/oauth/token`, {
      client_id: tenant.client_id,
      grant_type: app.GRANT_TYPE,
      tenant: tenant.uuid,
      username,
      password,
    });
    const Authorization = `${answer.body.token_type} ${answer.body.access_token}`;
    return { ...answer, token: answer.body.access_token, headers: { Authorization } };
  }

  /** Opens the realtime channel and keeps what comes. */
  function listen(query: string) {
    const socket = new WebSocket(`${app.SOCKET_PATH}?${query}`);
    const heard: unknown[] = [];
    socket.onmessage = ({ data }) => void heard.push(data);
    const ended = new Promise((resolve) => (socket.onclose = resolve));
    const opened = new Promise((resolve) => (socket.onopen = resolve));
    return { socket, heard, ended, opened };
  }

  const until = async (holds: () => unknown) => {
    while (!holds()) await new Promise((resolve) => setTimeout(resolve, 5));
  };

  const core = (path: string) => `${app.API_PATH}api/v3${path}`;

  return { server, app, core, form, listen, send, signIn, until };
}
