import { createHash } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocket, WebSocketServer } from 'ws';

/** The phone extension that the app calls to reach one of the partner's interpreters. */
export const PARTNER_EXTENSION = '1740';
export const SIP_PASSWORD = 'development';

const CHALLENGE = { realm: 'line', nonce: 'development' };

const md5 = (...parts: string[]) => createHash('md5').update(parts.join(':')).digest('hex');

const readHeader = (message: string, name: string) =>
  new RegExp(`^${name}: *(.*)$`, 'im').exec(message)?.[1] ?? '';

/** A SIP response with only the headers that SIP clients need. */
function createResponse(request: string, status: string, ...more: string[]): string {
  const to = readHeader(request, 'To');
  return [
    `SIP/2.0 ${status}`,
    `Via: ${readHeader(request, 'Via')}`,
    `From: ${readHeader(request, 'From')}`,
    `To: ${to.includes(';tag=') ? to : `${to};tag=line`}`,
    `Call-ID: ${readHeader(request, 'Call-ID')}`,
    `CSeq: ${readHeader(request, 'CSeq')}`,
    ...more,
    'Content-Length: 0\r\n\r\n',
  ].join('\r\n');
}

/** Checks the digest authentication (RFC 2617). */
function hasValidPassword(request: string): boolean {
  const authorization = readHeader(request, 'Authorization');
  const readField = (name: string) =>
    new RegExp(`\\b${name}="([^"]*)"`).exec(authorization)?.[1] ?? '';
  const { realm, nonce } = CHALLENGE;
  const account = md5(readField('username'), realm, SIP_PASSWORD);
  const expected = md5(account, nonce, md5('REGISTER', readField('uri')));
  return readField('response') === expected;
}

/** The phone line of the partner agency: a small SIP server over WebSocket. */
export function createPartnerLine() {
  const server = new WebSocketServer({ noServer: true, handleProtocols: () => 'sip' });
  /**
   * Connected clients, by account and by the host in the `Via` header of their requests. A response
   * repeats this header, so the server knows where to send it.
   */
  const clients = new Map<string, WebSocket>();

  function register(client: WebSocket, request: string): string {
    if (!hasValidPassword(request)) {
      const { realm, nonce } = CHALLENGE;
      const question = `Digest realm="${realm}", nonce="${nonce}", algorithm=MD5`;
      return createResponse(request, '401 Unauthorized', `WWW-Authenticate: ${question}`);
    }
    const [, account] = /sip:([^@]+)@/.exec(readHeader(request, 'To')) ?? [];
    const contact = readHeader(request, 'Contact');
    if (contact.includes('expires=0')) clients.delete(account);
    else clients.set(account, client);
    return createResponse(request, '200 OK', `Contact: ${contact}`);
  }

  function handleMessage(client: WebSocket, message: string) {
    const [, senderHost] = /^SIP\/2.0\/\w+ ([^;]+)/.exec(readHeader(message, 'Via')) ?? [];
    const isResponse = message.startsWith('SIP/2.0 ');
    if (isResponse) return clients.get(senderHost)?.send(message);
    clients.set(senderHost, client);

    const [, method, account, host] = /^([A-Z]+) sip:(?:([^@ ]+)@)?([^; ]+)/.exec(message) ?? [];
    if (method === 'REGISTER') return client.send(register(client, message));
    const recipient = clients.get(host) ?? clients.get(account);
    if (recipient) recipient.send(message);
    else if (method && method !== 'ACK') {
      client.send(createResponse(message, '480 Temporarily Unavailable'));
    }
  }

  return {
    upgrade(request: IncomingMessage, socket: Duplex, head: Buffer) {
      server.handleUpgrade(request, socket, head, (client) => {
        client.on('message', (message) => handleMessage(client, String(message)));
        client.on('close', () => {
          for (const [name, each] of clients) if (each === client) clients.delete(name);
        });
      });
    },
    disconnect() {
      for (const client of server.clients) client.terminate();
    },
  };
}
