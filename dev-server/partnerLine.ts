import { createHash } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocket, WebSocketServer } from 'ws';

/** The phone extension that the app calls to reach one of the partner's interpreters. */
export const PARTNER_EXTENSION = '1740';
/**
 * The SIP password of all accounts: that of the partner's extension, and those of the customers'
 * calls.
 */
export const SIP_PASSWORD = 'development';

const CHALLENGE = { realm: 'line', nonce: 'development' };

const md5 = (...parts: string[]) => createHash('md5').update(parts.join(':')).digest('hex');

const field = (message: string, name: string) =>
  new RegExp(`^${name}: *(.*)$`, 'im').exec(message)?.[1] ?? '';

/** A SIP response with only the headers that SIP clients need. */
function createResponse(request: string, status: string, ...more: string[]): string {
  const to = field(request, 'To');
  return [
    `SIP/2.0 ${status}`,
    `Via: ${field(request, 'Via')}`,
    `From: ${field(request, 'From')}`,
    `To: ${to.includes(';tag=') ? to : `${to};tag=line`}`,
    `Call-ID: ${field(request, 'Call-ID')}`,
    `CSeq: ${field(request, 'CSeq')}`,
    ...more,
    'Content-Length: 0\r\n\r\n',
  ].join('\r\n');
}

/** Checks the digest authentication (RFC 2617). */
function hasValidPassword(request: string): boolean {
  const given = field(request, 'Authorization');
  const { username, uri, response } = Object.fromEntries(
    [...given.matchAll(/(\w+)="([^"]*)"/g)].map(([, name, value]) => [name, value]),
  );
  const { realm, nonce } = CHALLENGE;
  return response === md5(md5(username, realm, SIP_PASSWORD), nonce, md5('REGISTER', uri));
}

/** The partner's phone line: a small SIP server over WebSocket. */
export function createPartnerLine() {
  const server = new WebSocketServer({ noServer: true, handleProtocols: () => 'sip' });
  /** Connected clients, by the name of their account and by the host in their `Via` header. */
  const clients = new Map<string, WebSocket>();

  function register(client: WebSocket, request: string): string {
    if (!hasValidPassword(request)) {
      const { realm, nonce } = CHALLENGE;
      const question = `Digest realm="${realm}", nonce="${nonce}", algorithm=MD5`;
      return createResponse(request, '401 Unauthorized', `WWW-Authenticate: ${question}`);
    }
    const [, name] = /sip:([^@]+)@/.exec(field(request, 'To')) ?? [];
    const contact = field(request, 'Contact');
    if (contact.includes('expires=0')) clients.delete(name);
    else clients.set(name, client);
    return createResponse(request, '200 OK', `Contact: ${contact}`);
  }

  function handleMessage(client: WebSocket, message: string) {
    const [, sender] = /^SIP\/2.0\/\w+ ([^;]+)/.exec(field(message, 'Via')) ?? [];
    // Send responses back to the client that sent the request.
    if (message.startsWith('SIP/2.0 ')) return clients.get(sender)?.send(message);
    clients.set(sender, client);
    const [, method, name, address] = /^([A-Z]+) sip:(?:([^@ ]+)@)?([^; ]+)/.exec(message) ?? [];
    if (method === 'REGISTER') return client.send(register(client, message));
    const recipient = clients.get(address) ?? clients.get(name);
    if (recipient) recipient.send(message);
    else if (method && method !== 'ACK')
      client.send(createResponse(message, '480 Temporarily Unavailable'));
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
