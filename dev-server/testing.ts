import { after, beforeEach } from 'node:test';
import { startDevServer } from './index.ts';
import { appSettingsFor } from './settings.ts';

export async function setUpServerTest() {
  const server = await startDevServer();
  const settings = appSettingsFor(server.url);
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

  async function postForm(url: string, fields: Record<string, string>) {
    const body = new FormData();
    for (const [name, value] of Object.entries(fields)) body.append(name, value);
    const response = await fetch(url, { method: 'POST', body: body as unknown as BodyInit });
    return { status: response.status, body: await response.json() };
  }

  async function signIn(username: string, password = 'interpret') {
    const { body: tenant } = await send(
      'GET',
      `${settings.CONFIG_API_PATH}api/v1/tenants/${settings.TENANT_ID}`,
    );
    const response = await postForm(`${settings.AUTH_API_PATH}api/v1/oauth/token`, {
      client_id: tenant.client_id,
      grant_type: settings.GRANT_TYPE,
      tenant: tenant.uuid,
      username,
      password,
    });
    const Authorization = `${response.body.token_type} ${response.body.access_token}`;
    return { ...response, token: response.body.access_token, headers: { Authorization } };
  }

  function listen(query: string) {
    const socket = new WebSocket(`${settings.SOCKET_PATH}?${query}`);
    const messages: unknown[] = [];
    socket.onmessage = ({ data }) => void messages.push(data);
    const ended = new Promise((resolve) => (socket.onclose = resolve));
    const opened = new Promise((resolve) => (socket.onopen = resolve));
    return { socket, messages, ended, opened };
  }

  const waitUntil = async (isReached: () => unknown) => {
    while (!isReached()) await new Promise((resolve) => setTimeout(resolve, 5));
  };

  const apiUrl = (path: string) => `${settings.API_PATH}api/v3${path}`;

  return { server, settings, apiUrl, postForm, listen, send, signIn, waitUntil };
}
